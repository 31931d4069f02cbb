# make play   installs what is missing, builds, and starts the game
# make host   a server of your own, and you in it; others join with  ./build/client --join ADDRESS
# make test   the same for the tests
# make format clang-format over the tree
PACKAGES := g++ cmake ninja-build ccache mold pkg-config libsdl2-dev libbullet-dev libopenal-dev libvorbis-dev libtheora-dev \
  libenet-dev libsimdjson-dev libpugixml-dev libcurl4-openssl-dev libssl-dev libmicrohttpd-dev libsqlite3-dev libfmt-dev libpcre2-dev \
  libgtest-dev libgmock-dev libbenchmark-dev libfreetype-dev libstb-dev libepoxy-dev libgl1-mesa-dri libegl1 fonts-noto-cjk \
  libfribidi-dev fonts-dejavu-core

play: packages
	$(call build,client)
	./build/client

host: packages
	$(call build,client backend server)
	./build/backend & host=$$!; trap "kill $$host" EXIT; ./build/client --join 127.0.0.1

# Some tests wait by the clock: on the busy machines that check commits they get a second chance.
AGAIN := $(if $(CI),--repeat until-pass:2)

test: packages
	$(call build,all)
	ctest --test-dir build -j $$(nproc) --output-on-failure $(AGAIN)

# Any other program is built when it is asked for:  make bench  ,  make pictures
bench matches pictures siege sounds documents: packages
	$(call build,$@)

# Whoever only plays does not wait for the tests.
define build
@cmake --preset play > build.log || (cat build.log; false)
@rm -f build.log
cmake --build build --target $(1)
endef

sanitize: packages
	cmake --preset sanitize
	cmake --build build-sanitize --target tests
	ctest --test-dir build-sanitize -j $$(nproc) --output-on-failure $(AGAIN)

# Asks dpkg first: a machine that has everything needs no network and no rights.
packages:
	@missing=$$(dpkg-query -W -f='$${Package} $${Status}\n' $(PACKAGES) 2>/dev/null | awk '/ok installed/{print $$1}' | sort > .have; \
	  printf '%s\n' $(PACKAGES) | sort | comm -23 - .have; rm -f .have); \
	if [ -n "$$missing" ]; then echo "Installing:" $$missing; \
	  SUDO=$$([ $$(id -u) = 0 ] || echo sudo); \
	  $$SUDO apt-get update -qq && $$SUDO env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $$missing; fi

format:
	@which clang-format > /dev/null || $(MAKE) packages PACKAGES=clang-format
	git ls-files '*.cpp' '*.h' | xargs -P 8 -n 20 clang-format -i

.PHONY: play host test bench matches pictures siege sounds documents sanitize packages format

/*
 * Ties each field of a film scene to the key under which it is read. Each type lists its own
 * fields, and FilmScene passes on its lists of actors, things, deeds and views. A field missing
 * here would keep its default, whatever the film says.
 */
#include "apps/pictures/film_scene.h"

#include "engine/objects/fields.h"

namespace pictures {

void FilmDeed::Visit(engine::Fields& v) {
    v("what", what);
    v("who", who);
    v("by", by);
    v("at", at);
    v("until", until);
    v("part", part);
    v("amount", amount);
}
void FilmView::Visit(engine::Fields& v) {
    v("time", time);
    v("offset", offset);
    v("across", across);
    v("fieldOfView", fieldOfView);
}
void FilmScene::Actor::Visit(engine::Fields& v) {
    v("name", name);
    v("aircraft", aircraft);
    v("skin", skin);
    v("team", team);
    // The key has no prefix, unlike the field.
    v("vapour", bVapour);
}
void FilmScene::Thing::Visit(engine::Fields& v) {
    v("name", name);
    v("unit", unit);
    v("team", team);
    v("place", place);
    v("heading", heading);
    v("speed", speed);
}
void FilmScene::Visit(engine::Fields& v) {
    v("land", land);
    v("sky", sky);
    v("middle", middle);
    v("heading", heading);
    v("seconds", seconds);
    v("actors", actors);
    v("flights", flights);
    v("things", things);
    v("deeds", deeds);
    v("follows", follows);
    v("seen", seen);
    v("views", views);
}

} // namespace pictures

// Instantiates the engine's class template for FilmScene in this translation unit.
template struct engine::Class<pictures::FilmScene>;

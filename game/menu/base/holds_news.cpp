/*
 * Instantiates engine::Class for the decorator whose two overrides stand in the header.
 */
#include "game/menu/base/holds_news.h"

template struct engine::Class<game::UIContentDecorator_RequestsSchedulerPauser>;

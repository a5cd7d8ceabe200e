/*
 * Reaches a foreign clan's description through a friend's profile, and the emblem choice through
 * the editor of the player's own clan.
 */
namespace Korvo.Workshop;

sealed class ClanRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["AboutClanPopupNode"] = game =>
                game.SendUiMessage("show_friends_screen_node").Tap("Visit").Tap("his clan"),
            ["ChangeClanLogoPopupNode"] = game =>
                game.SendUiMessage("ShowClansScreenView").Tap("Edit").Tap("Change the emblem"),
        };
}

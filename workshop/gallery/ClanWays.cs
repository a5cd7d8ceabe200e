/*
 * Opens another clan's page by visiting a friend, and the emblem popup by editing the player's
 * clan.
 */
namespace Korvo.Workshop;

sealed class ClanWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["AboutClanPopupNode"] = game => game.Send("show_friends_screen_node").Tap("Visit").Tap("his clan"),
            ["ChangeClanLogoPopupNode"] = game =>
                game.Send("ShowClansScreenView").Tap("Edit").Tap("Change the emblem"),
        };
}

namespace Korvo.Workshop;

sealed class ClanWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["AboutClanPopupNode"] = game => Clans(game).Tap("The Ninth Anvil"),
        ["ChangeClanLogoPopupNode"] = game => Clans(game).Tap("Found a clan").Tap("Change the emblem"),
    };

    static Driver Clans(Driver game) => game.Send("ShowClansScreenView");
}

namespace Korvo.Workshop;

sealed class TownWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["BuildingScreenNode"] = game => game.Tap("Forge"),
    };
}

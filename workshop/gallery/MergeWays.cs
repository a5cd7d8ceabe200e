namespace Korvo.Workshop;

sealed class MergeWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["MergeItemPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("Merge"),
            ["MergeItemInfoPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("odds"),
        };
}

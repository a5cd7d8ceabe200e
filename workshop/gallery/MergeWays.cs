namespace Korvo.Workshop;

sealed class MergeWays : IGalleryWays
{
    // Some languages call the tab and the button below it the same, so the button is tapped by its name.
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["MergeItemPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("Shadow"),
            ["MergeItemInfoPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("odds"),
        };
}

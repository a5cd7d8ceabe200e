namespace Korvo.MiniGame;

using Korvo.Engine;

// The forge can also be tested without an offer, and even without the rest of the game. Such a test run uses the items
// that the scene names. The panels stay hidden, because they show what the recipe requires.
public sealed partial class MiniGameMain
{
    [Optional]
    Template[] _startItems = [];

    /// <summary>The game itself never opens the forge without an offer.</summary>
    bool IsTestRun => _currentMiniGame == null;

    void StartTestRun()
    {
        var pieces = _startItems
            .Select(template => template.Instantiate(new(Transform)).GetComponent<DraggedItem>())
            .ToList();
        foreach (var piece in pieces)
            _scenario.AddItem(piece, forTestScene: true);
        PrepareScene(pieces);

        // A single item is the main item, which AddItem has hidden. Nothing will be merged into it, so it is shown now.
        if (pieces.Count == 1)
        {
            pieces[0].Show();
            pieces[0].ChangeHome(FindPlace(PlaceType.Shelf), instant: true);
        }

        _itemsNotLoaded = pieces.Count == 0;
        _shelf.InstantShow();
    }
}

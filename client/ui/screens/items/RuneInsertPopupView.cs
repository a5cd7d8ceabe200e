/*
 * Connects the row of the base to the rune controller: the index in the middle becomes the
 * selected rune, and InsertRune passes the controller's insert request to the base, which blocks
 * repeated sending.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player put one of the suitable runes into the selected weapon.</summary>
public sealed class RuneInsertPopupView : InsertPopupView
{
    RuneController _runeController;

    [Inject]
    void Construct(RuneController runeController) => _runeController = runeController;

    public void InsertRune() =>
        Insert(_runeController.InsertCurrentRune, "notifications.inserting_rune_complete", PROFILE_UPDATE_RUNE);

    protected override void Select(int index)
    {
        // Scrolling reports the same index many times, so listeners are told only when the rune
        // differs.
        var before = _runeController.SelectedRune;
        _runeController.SelectRune(index);
        if (_runeController.SelectedRune != before)
            Raise(SELECTED_RUNE_CHANGED);
    }
}

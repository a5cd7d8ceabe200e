namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks for confirmation before a merge uses up an item with a rune, enchantment or other changes.</summary>
public sealed class MergeConfirmPopupView : BaseWindow
{
    public void StartMergeItems()
    {
        GameEventMessage.SendBack(Object);
        Raise(MERGE_CONFIRMED);
    }
}

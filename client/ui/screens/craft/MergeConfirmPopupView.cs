namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks before a merge uses up a piece that has a rune, an enchantment or a look.</summary>
public sealed class MergeConfirmPopupView : BaseWindow
{
    public void StartMergeItems()
    {
        GameEventMessage.SendBack(Object);
        Raise(MERGE_CONFIRMED);
    }
}

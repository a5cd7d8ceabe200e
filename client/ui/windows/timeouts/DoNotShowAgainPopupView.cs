namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks the player a question before an action. If he ticks the box "do not ask again", he is not asked for two weeks.
/// </summary>
public sealed class DoNotShowAgainPopupView : TimeoutedPopup
{
    [Authored]
    UniversalTextComponent _text;

    protected override int _timeoutTime => TimeoutedPopupsConst.TWO_WEEKS_TIMEOUT;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (_data != null)
            _text.SetText(Localization.Text(_data.TextKey));
    }

    public override bool HandleBackButton()
    {
        Raise(NEED_CLOSE_POPUP);
        return false;
    }
}

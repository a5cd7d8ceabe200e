namespace Korvo.UI.Window;

using Korvo.Logging;

/// <summary>Explains what the player can buy with rubies.</summary>
public sealed class RubiesBankDescriptionPopupView : BaseWindow
{
    public override void PrepareShow()
    {
        VantorLog.PrecreatedLogs.RubiesInfoClick();
        base.PrepareShow();
    }
}

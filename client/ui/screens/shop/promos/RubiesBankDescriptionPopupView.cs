namespace Korvo.UI.Window;

using Korvo.Logging;

/// <summary>What gems are good for.</summary>
public sealed class RubiesBankDescriptionPopupView : BaseWindow
{
    public override void PrepareShow()
    {
        VantorLog.PrecreatedLogs.RubiesInfoClick();
        base.PrepareShow();
    }
}

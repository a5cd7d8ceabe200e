namespace Korvo.UI.Screens;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Tools;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows that the server is under maintenance, and until when. When the popup closes, the game tries to connect again.
/// </summary>
public sealed class MaintenancePopupView : BaseWindow
{
    [Authored]
    UniversalTextComponent _dateText;

    [Authored]
    Transform _timerGroup;
    HostController _hostController;

    [Inject]
    void Construct(HostController hostController) => _hostController = hostController;

    public override void PrepareShow()
    {
        int endTime = _hostController.CurrentConnectData.Realm.TechnicalWorkEndTime;
        bool isEndKnown = endTime >= 1;
        _timerGroup.Object.SetActive(isEndKnown);
        _dateText.SetText(
            isEndKnown
                ? TimeTools.GetLocalTime(endTime).ToString("g", Localization.Culture)
                : "maintenance_popup_view.soon_text".Translate()
        );
        base.PrepareShow();
    }

    public void ClosePopup() => _uiView.Hide();

    /// <summary>Reports an error when the popup closes, because the start of the game waits for this signal.</summary>
    protected override void HideAnimationStart()
    {
        _gameMessenger.RaiseEvent(new TaskErrorSignal());
        base.HideAnimationStart();
    }
}

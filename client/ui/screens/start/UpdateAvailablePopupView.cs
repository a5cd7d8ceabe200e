/*
 * Presents one popup in two variants, which the caller picks with SetSoftUpdate or SetHardUpdate.
 * Both go through SetData, which translates the texts and shows the block for that variant. The
 * download link is chosen by operating system in Started, before OpenStore can use it.
 * CancelButton raises the signal that lets the waiting task go on, then hides the popup.
 */
namespace Korvo.UI.Screens;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Offers a newer version of the game. If the update is required, the popup cannot be skipped. The back button never
/// closes it, because it does not belong to the navigation graph.
/// </summary>
public sealed class UpdateAvailablePopupView : BaseWindow
{
    [Authored]
    Transform _updateAvailableBlock;

    [Authored]
    Transform _updateRequiredBlock;

    [Authored]
    UniversalTextComponent _updateHeaderText;

    [Authored]
    UniversalTextComponent _updateDescriptionText;

    [Authored]
    UniversalTextComponent _downloadUpdateText;
    string _updateLink;
    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig) => _gameConfig = gameConfig;

    protected override void Started()
    {
        base.Started();
        _updateLink = GetDownloadLink(_gameConfig.Value);
    }

    /// <summary>
    /// Any system other than Windows and macOS gets the Linux link.
    /// </summary>
    static string GetDownloadLink(GameConfig config)
    {
        if (OperatingSystem.IsWindows())
            return config.WindowsUpdateLink;
        return OperatingSystem.IsMacOS() ? config.MacUpdateLink : config.LinuxUpdateLink;
    }

    public void SetSoftUpdate() =>
        SetData("update_available_header", "update_available", "download_update", isRequired: false);

    public void SetHardUpdate() =>
        SetData("update_required_header", "update_required", "download_required_update", isRequired: true);

    /// <summary>
    /// Neither hides the popup nor raises a signal, so the player finds the same choice when he
    /// returns from the link.
    /// </summary>
    public void OpenStore() => Device.OpenUrl(_updateLink);

    public void QuitButton() => Device.Quit();

    public void CancelButton()
    {
        _gameMessenger.RaiseEvent(new TaskCompleteSignal()); // CheckGameUpdateTask waits for it.
        _uiView.Hide();
    }

    void SetData(string header, string description, string download, bool isRequired)
    {
        _updateHeaderText.SetText(Text(header));
        _updateDescriptionText.SetText(Text(description));
        _downloadUpdateText.SetText(Text(download));
        // Both blocks are set each time, so switching variants leaves no block of the previous one
        // visible.
        _updateAvailableBlock.Object.SetActive(!isRequired);
        _updateRequiredBlock.Object.SetActive(isRequired);
    }

    /// <summary>
    /// Callers pass short keys: "download_update" is looked up as
    /// "update_popup_view.download_update".
    /// </summary>
    static string Text(string key) => ("update_popup_view." + key).Translate();
}

namespace Korvo.UI.Window;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Screens;

/// <summary>
/// Shown when the player has reached a stage that needs more content. The content is loaded when the game restarts.
/// </summary>
public sealed class DownloadMainContentWarningPopupView : BaseWindow
{
    [Authored("size")]
    UniversalTextComponent _loadingText;

    [Authored("description")]
    UniversalTextComponent _descriptionText;
    TaskFactory _taskFactory;
    IPrefsStorageController _prefsStorage;
    ContentUpdateHelper _contentUpdateHelper;

    [Inject]
    void Construct(
        TaskFactory taskFactory,
        IPrefsStorageController prefsStorage,
        ContentUpdateHelper contentUpdateHelper
    )
    {
        _taskFactory = taskFactory;
        _prefsStorage = prefsStorage;
        _contentUpdateHelper = contentUpdateHelper;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();

        // The player has already reached the next stage, so any later start must load its content.
        int stage = _prefsStorage.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0);
        int nextStage = Math.Min(stage + 1, ContentUpdateHelper.LastStage);
        _prefsStorage.SaveInt(PlayerPrefsConst.PLAYER_STAGE, nextStage);

        int textNumber = Math.Min(stage, 1); // All stages after the first one share a text.
        _descriptionText.SetText($"download_main_content_warning_popup_view_{textNumber}.description_text".Translate());

        var size = ContentSystem.GetDownloadSize(_contentUpdateHelper.GetLabelsForStage(nextStage));
        size.Completed += _ =>
        {
            if (IsAlive)
                _loadingText.SetText(DownloadSize.FormatInBrackets(size.Result));
        };
    }

    public void RebootGame() => _taskFactory.Create<RestartTask>().Start();
}

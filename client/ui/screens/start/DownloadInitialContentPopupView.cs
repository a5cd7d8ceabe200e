using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Screens;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces the first large download. The player can only agree, as the game needs the content.</summary>
public sealed class DownloadInitialContentPopupView : BaseWindow
{
    [Authored]
    UniversalTextComponent _questionText;
    ContentUpdateHelper _contentUpdateHelper;
    IPrefsStorageController _prefsStorage;
    bool _isStartDownload;

    [Inject]
    void Construct(ContentUpdateHelper contentUpdateHelper, IPrefsStorageController prefsStorage)
    {
        _contentUpdateHelper = contentUpdateHelper;
        _prefsStorage = prefsStorage;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isStartDownload = false;
        UpdateDownloadLabel(size: 0);
        var size = ContentSystem.GetDownloadSize(_contentUpdateHelper.GetCurrentLabels());
        size.Completed += _ =>
        {
            if (IsAlive)
                UpdateDownloadLabel(size.Result);
        };
    }

    /// <summary>Uses each press of the back button until the player has agreed, so that the popup stays open.</summary>
    public override bool HandleBackButton() => !_isStartDownload;

    public void StartDownload()
    {
        _isStartDownload = true;
        Raise(DOWNLOAD_INITIAL_CONTENT_AGREE);
        GameEventMessage.SendBack();
        _uiView.Hide(); // If the download is very fast, the game goes on before SendBack has closed the popup.
    }

    void UpdateDownloadLabel(long size)
    {
        // At first, the text is about the town, later about a part of the game.
        bool isFirstStage = _prefsStorage.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0) == 0;
        string key = isFirstStage
            ? "download_initial_content_popup_view.question_0"
            : "download_initial_content_popup_view.question_1";
        _questionText.SetText($"{key.Translate()} {DownloadSize.FormatInBrackets(size)}");
    }
}

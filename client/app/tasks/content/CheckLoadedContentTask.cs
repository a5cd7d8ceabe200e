namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Offers to download the remaining content, once after each update.</summary>
public sealed class CheckLoadedContentTask(
    UIMessenger uiMessenger,
    ContentUpdateHelper contentUpdateHelper,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    /// <summary>The popup also raises this after a complete download.</summary>
    const string POPUP_CLOSED = "decline_content_download";

    public override void Start()
    {
        base.Start();
        uiMessenger.Subscribe(POPUP_CLOSED, OnPopupClosed);
        contentUpdateHelper.IsNeedToDownloadBundles(
            contentUpdateHelper.GetCurrentLabels(),
            isNeeded =>
            {
                if (isNeeded && IsAskingAllowed)
                    uiMessenger.Raise("show_download_all_content_popup");
                else
                    TaskComplete();
            }
        );
    }

    public override void Dispose()
    {
        base.Dispose();
        uiMessenger.Unsubscribe(POPUP_CLOSED, OnPopupClosed);
    }

    /// <summary>Whether the player wants to be asked about the main or the additional content.</summary>
    static bool IsAskingAllowed =>
        Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, 1) == 1
        || Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1) == 1;

    void OnPopupClosed(UIMessage message) => TaskComplete();
}

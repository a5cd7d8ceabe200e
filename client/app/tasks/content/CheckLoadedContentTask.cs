namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Offers to download the rest of the content, once after each update.</summary>
public sealed class CheckLoadedContentTask(
    UIMessenger uiMessenger,
    ContentUpdateHelper contentUpdateHelper,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    const string DECLINE = "decline_content_download";

    public override void Start()
    {
        base.Start();
        uiMessenger.Subscribe(DECLINE, Declined);
        contentUpdateHelper.IsNeedToDownloadBundles(
            contentUpdateHelper.GetCurrentLabels(),
            isNeeded =>
            {
                if (isNeeded && MayAsk)
                    uiMessenger.Raise("show_download_all_content_popup");
                else
                    TaskComplete();
            }
        );
    }

    public override void Dispose() => uiMessenger.Unsubscribe(DECLINE, Declined);

    /// <summary>Whether the player wants to hear of at least one of the two kinds of content.</summary>
    static bool MayAsk =>
        Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, 1) == 1
        || Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1) == 1;

    void Declined(UIMessage message) => TaskComplete();
}

namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.UI;

/// <summary>Asks the player to confirm a large download that the game requires.</summary>
public sealed class AskDownloadInitialContentTask(
    UIMessenger uiMessenger,
    GameMessenger gameMessenger,
    ContentUpdateHelper contentUpdateHelper
) : BaseTask(gameMessenger)
{
    const string AGREE = "download_initial_content_agree";

    public override void Start()
    {
        base.Start();
        uiMessenger.Subscribe(AGREE, OnConfirmed);
        contentUpdateHelper.IsNeedToDownloadBundles(
            contentUpdateHelper.GetCurrentLabels(),
            isNeeded =>
            {
                if (isNeeded)
                    uiMessenger.Raise("show_download_initial_content_popup");
                else
                    TaskComplete();
            }
        );
    }

    public override void Dispose() => uiMessenger.Unsubscribe(AGREE, OnConfirmed);

    void OnConfirmed(UIMessage message) => TaskComplete();
}

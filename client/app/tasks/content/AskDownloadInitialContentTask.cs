/*
 * Ends at once if the bundles for the current labels need no download. Otherwise it raises the
 * popup event and stays open until the player's agreement arrives as a UI message. The
 * subscription lasts from Start to Dispose.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks the player to confirm a large download that the game requires.</summary>
public sealed class AskDownloadInitialContentTask(
    UIMessenger uiMessenger,
    GameMessenger gameMessenger,
    ContentUpdateHelper contentUpdateHelper
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // Subscribed before the check, so the handler is already in place whenever the popup is
        // raised.
        uiMessenger.Subscribe(DOWNLOAD_INITIAL_CONTENT_AGREE, OnConfirmed);
        contentUpdateHelper.IsNeedToDownloadBundles(
            contentUpdateHelper.GetCurrentLabels(),
            isNeeded =>
            {
                if (isNeeded)
                    uiMessenger.Raise(SHOW_DOWNLOAD_INITIAL_CONTENT_POPUP);
                else
                    TaskComplete();
            }
        );
    }

    public override void Dispose()
    {
        base.Dispose();
        uiMessenger.Unsubscribe(DOWNLOAD_INITIAL_CONTENT_AGREE, OnConfirmed);
    }

    void OnConfirmed(UIMessage message) => TaskComplete();
}

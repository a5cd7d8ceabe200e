/*
 * Translates the title, the progress text and the completion text when the task runs, and gives
 * them to the download manager as finished strings, so a later language change does not alter
 * them.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;

/// <summary>Sets the texts for the notification about background downloads.</summary>
public sealed class SetDownloadCompletePushDataTask(
    GameMessenger gameMessenger,
    BackgroundDownloadingManager downloadingManager
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        downloadingManager.Notification = new(
            "download_bundles_push.title".Translate(),
            "download_bundles_push.in_progress".Translate(),
            "download_bundles_push.complete".Translate()
        );
        TaskComplete();
    }
}

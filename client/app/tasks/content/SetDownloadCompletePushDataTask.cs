namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;

/// <summary>Gives the background download the words with which it tells of itself.</summary>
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

namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Stops all downloads. What has arrived of them is kept.</summary>
public sealed class ClearDownloadQueueTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        ContentSystem.CancelDownloads();
        TaskComplete();
    }
}

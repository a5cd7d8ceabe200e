namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Stops all downloads. Files that were partly downloaded are kept.</summary>
public sealed class ClearDownloadQueueTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        ContentSystem.CancelDownloads();
        TaskComplete();
    }
}

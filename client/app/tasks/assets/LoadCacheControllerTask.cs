namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Fills the interface's blackboard with what every screen may expect there.</summary>
public sealed class LoadCacheControllerTask(CacheDataController cacheDataController, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        cacheDataController.LoadCacheData();
        TaskComplete();
    }
}

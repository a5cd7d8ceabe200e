namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Adds the initial values to the UI cache.</summary>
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

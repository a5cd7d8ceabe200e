namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Stops everything that still moves before the scene that it moves in is gone.</summary>
public sealed class ClearBeforeTransitSceneTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "Kill all tweens");
        Tween.KillAll();
        TaskComplete();
    }
}

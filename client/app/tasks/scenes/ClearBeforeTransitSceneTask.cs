/*
 * Kills the running tweens and completes at once, so it belongs before the task that unloads the
 * scene with the animated objects.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Stops all animations before the scene is unloaded.</summary>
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

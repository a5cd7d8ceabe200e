/*
 * Returns game time to normal speed, so that a pause does not last into later tasks.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

public sealed class ResetTimeScaleTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        Clock.TimeScale = 1;
        TaskComplete();
    }
}

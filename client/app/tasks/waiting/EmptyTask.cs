namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Does nothing. Used for steps that only other platforms need, so that the log shows them.</summary>
public class EmptyTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        TaskComplete();
    }
}

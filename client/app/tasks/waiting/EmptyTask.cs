namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>
/// Ends at once. Steps that this platform does not need are such tasks: they keep their place and their line in the
/// log.
/// </summary>
public class EmptyTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        TaskComplete();
    }
}

namespace Korvo.Tasks;

/// <summary>
/// One step of a start-up, a restart or a change of scene. It starts when it is subscribed, and ends once, with itself
/// as the value or with an error.
/// </summary>
public interface ITask : IProgress, IDisposable, IObservable<ITask>
{
    void Start();
}

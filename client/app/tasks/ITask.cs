namespace Korvo.Tasks;

/// <summary>
/// A step of the start, a restart or a scene change. It starts when it is subscribed, and ends once, with itself as the
/// value or with an error.
/// </summary>
public interface ITask : IProgress, IDisposable, IObservable<ITask>
{
    void Start();
}

namespace Korvo.Core;

/// <summary>
/// A component whose picture or content comes later; a window can wait for it before it shows itself.
/// </summary>
public interface ILoaderWaiter
{
    bool IsNeedWaitLoad { get; }
    bool IsLoaded { get; }
    event Action<ILoaderWaiter> OnLoaded;
}

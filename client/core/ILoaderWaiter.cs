namespace Korvo.Core;

/// <summary>
/// A component that loads its content after it was created. The window can stay hidden until this content is loaded.
/// </summary>
public interface ILoaderWaiter
{
    bool IsNeedWaitLoad { get; }
    bool IsLoaded { get; }
    event Action<ILoaderWaiter> OnLoaded;
}

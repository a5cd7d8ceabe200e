namespace Korvo.Core;

/// <summary>A component that loads its content later. A window can wait for it before it appears.</summary>
public interface ILoaderWaiter
{
    bool IsNeedWaitLoad { get; }
    bool IsLoaded { get; }
    event Action<ILoaderWaiter> OnLoaded;
}

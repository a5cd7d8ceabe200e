namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>What the maker of a platform offers online; the store needs it.</summary>
public interface IOnlineServices
{
    /// <summary>Calls back with null when it has started, otherwise with what went wrong.</summary>
    void Start(string environment, Action<string> onEnd);
}

/// <summary>Stands in where the platform offers nothing.</summary>
public sealed class QuietOnlineServices : IOnlineServices
{
    public void Start(string environment, Action<string> onEnd) => Clock.Next(() => onEnd(null));
}

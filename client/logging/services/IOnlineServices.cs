namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>The online services of a platform, which its store needs.</summary>
public interface IOnlineServices
{
    /// <param name="onEnd">Receives null after the start, or a description of the error.</param>
    void Start(string environment, Action<string> onEnd);
}

/// <summary>The implementation for platforms without online services.</summary>
public sealed class QuietOnlineServices : IOnlineServices
{
    public void Start(string environment, Action<string> onEnd) => Clock.NextFrame(() => onEnd(null));
}

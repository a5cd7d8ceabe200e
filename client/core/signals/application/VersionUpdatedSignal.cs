namespace Korvo.Core.Signals;

/// <summary>Another version of the game runs than the last time.</summary>
public sealed class VersionUpdatedSignal(bool isFirstInstall) : IGameSignal
{
    public readonly bool IsFirstInstall = isFirstInstall;
}

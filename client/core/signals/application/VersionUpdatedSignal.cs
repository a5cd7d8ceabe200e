namespace Korvo.Core.Signals;

/// <summary>The version of the game has changed since the last start.</summary>
public sealed class VersionUpdatedSignal(bool isFirstInstall) : IGameSignal
{
    public readonly bool IsFirstInstall = isFirstInstall;
}

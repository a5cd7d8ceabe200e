namespace Korvo.Core.Signals;

/// <summary>These sound banks are no longer needed.</summary>
public sealed class UnloadAudioBanksSignal(string[] banks) : IGameSignal
{
    public readonly string[] Banks = banks;
}

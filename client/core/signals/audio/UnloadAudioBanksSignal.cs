namespace Korvo.Core.Signals;

/// <summary>These sound banks are not needed any more.</summary>
public sealed class UnloadAudioBanksSignal(string[] banks) : IGameSignal
{
    public readonly string[] Banks = banks;
}

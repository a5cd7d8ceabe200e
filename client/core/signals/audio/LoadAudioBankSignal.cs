namespace Korvo.Core.Signals;

using Korvo.Engine;

/// <summary>A sound bank was loaded. Its sounds can now be played.</summary>
public sealed class LoadAudioBankSignal(TextAsset bankAsset, bool preloadSampleData) : IGameSignal
{
    public readonly TextAsset BankAsset = bankAsset;
    public readonly bool PreloadSampleData = preloadSampleData;
}

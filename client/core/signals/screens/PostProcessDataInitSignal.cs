namespace Korvo.Core.Signals;

using Korvo.Game.PostProcess;

/// <summary>A new scene has graphics effects that the player can disable in the settings.</summary>
public sealed class PostProcessDataInitSignal(PostProcessData postProcessData) : IGameSignal
{
    public readonly PostProcessData PostProcessData = postProcessData;
}

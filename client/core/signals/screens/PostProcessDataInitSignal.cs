namespace Korvo.Core.Signals;

using Korvo.Game.PostProcess;

/// <summary>A new scene has effects that the player can switch off.</summary>
public sealed class PostProcessDataInitSignal(PostProcessData postProcessData) : IGameSignal
{
    public readonly PostProcessData PostProcessData = postProcessData;
}

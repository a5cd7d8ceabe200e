namespace Korvo.Core.Signals;

/// <summary>The research of a technology has started.</summary>
public sealed class TechnologyLearnSignal(string tech) : IGameSignal
{
    public readonly string Tech = tech;
}

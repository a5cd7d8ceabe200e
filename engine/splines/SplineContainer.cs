namespace Korvo.Engine;

/// <summary>Splines that a template places, in the space of their object.</summary>
public sealed class SplineContainer : Component
{
    public List<Spline> Splines { get; set; } = [];
}

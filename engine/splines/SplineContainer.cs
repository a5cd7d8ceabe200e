namespace Korvo.Engine;

/// <summary>Splines that are defined in a template, in the space of their object.</summary>
public sealed class SplineContainer : Component
{
    public List<Spline> Splines { get; set; } = [];
}

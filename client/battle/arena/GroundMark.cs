namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;

/// <summary>Gives a ground mark a fixed colour.</summary>
public sealed class GroundMark : Component
{
    [Authored("paint")]
    Color _color = Color.White;

    /// <summary>The drawing order. Where marks overlap, the highest one is visible.</summary>
    [Authored("order")]
    int _order = 1;

    protected override void Created()
    {
        Object.AsGroundMark().SetColor("_BaseColor", _color);
        Object.GetComponentInChildren<MeshRenderer>().SortingOrder = _order;
    }
}

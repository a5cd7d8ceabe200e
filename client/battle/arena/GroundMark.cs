namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;

/// <summary>Gives the mark that it stands on one colour for good.</summary>
public sealed class GroundMark : Component
{
    [Authored("paint")]
    Color _color = Color.White;

    /// <summary>Among marks that lie on one another, the higher is seen.</summary>
    [Authored("order")]
    int _order = 1;

    protected override void Created()
    {
        Object.AsGroundMark().SetColor("_BaseColor", _color);
        Object.GetDownFirst<MeshRenderer>().SortingOrder = _order;
    }
}

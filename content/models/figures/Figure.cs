namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Makes models that are whole by themselves, unlike the parts that the game puts figures together from.
/// </summary>
public static class Figure
{
    /// <summary>The address of a piece of gear as a thing to show.</summary>
    public static string ModelOf(string id) => id + "_model";

    /// <summary>A skeleton with one mesh of all shapes, what is held included.</summary>
    public static Model Make(string name, Look look, float detail = 1) =>
        new PartMesh(name, look.DrawTogether(look.Shapes, detail), look.Build, look).Model;

    /// <summary>
    /// Gear in its own colours: what is held around its grip, what is worn where it would be on its wearer.
    /// </summary>
    public static Model MakeThing(string name, Look look)
    {
        bool isHeld = ShapeKind.Of(look.Shapes[0]).IsHeld;
        var m = look.DrawTogether(isHeld ? look.Shapes[..1] : look.Shapes);
        var bones = Skeleton.Standing(new());
        foreach (ref var corner in m.Corners)
        {
            var place = isHeld ? Matrix4x4.Identity : bones[corner.Bone];
            corner.At = Vector3.Transform(corner.At, place);
            corner.Normal = Vector3.TransformNormal(corner.Normal, place);
            corner.Bone = 0;
            corner.Pattern = 0;
        }
        return Alone(name, m);
    }

    /// <summary>Something to hold, carry or show: its origin is the grip or the bottom centre.</summary>
    public static Model MakeItem(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit { Jitter = 0.03f, Detail = 0.75f };
        draw(m);
        return Alone(name, m);
    }

    static Model Alone(string name, MeshKit m) =>
        new(
            name,
            [new(name, -1, Vector3.Zero, Quaternion.Identity, 1, 0)],
            [m.ToFigureMesh(name, [], [], FigureMaterials.Character)]
        );
}

namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>Creates complete models, unlike the parts from which the game assembles its figures.</summary>
public static class FigureModels
{
    /// <summary>Returns the address of the model that shows a piece of gear without a wearer.</summary>
    public static string GetModelName(string id) => id + "_model";

    /// <summary>Creates a skeleton with one mesh for all shapes, including held items.</summary>
    public static Model CreateFigure(string name, Look look, float detail = 1) =>
        new PartModel(name, look.DrawCombined(look.Shapes, detail), look.Proportions, look).Model;

    /// <summary>
    /// Creates the model of a piece of gear in its own colours. The origin of a held item is its grip; worn gear is
    /// placed as on a standing figure.
    /// </summary>
    public static Model CreateGear(string name, Look look)
    {
        bool isHeld = ShapeKind.Find(look.Shapes[0]).IsHeld;
        var m = look.DrawCombined(isHeld ? look.Shapes[..1] : look.Shapes);
        var bones = Skeleton.GetStandingPose(new());
        foreach (ref var corner in m.Corners)
        {
            var place = isHeld ? Matrix4x4.Identity : bones[corner.Bone];
            corner.Position = Vector3.Transform(corner.Position, place);
            corner.Normal = Vector3.TransformNormal(corner.Normal, place);
            corner.Bone = 0;
            corner.Pattern = 0;
        }
        return ToModel(name, m);
    }

    /// <summary>Creates the model of an item. Its origin is the grip or the bottom centre.</summary>
    public static Model CreateItem(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit { BrightnessVariation = 0.03f, Detail = 0.75f };
        draw(m);
        return ToModel(name, m);
    }

    static Model ToModel(string name, MeshKit m) =>
        new(
            name,
            [new(name, -1, Vector3.Zero, Quaternion.Identity, 1, 0)],
            [m.ToFigureMesh(name, [], [], FigureMaterials.Character)]
        );
}

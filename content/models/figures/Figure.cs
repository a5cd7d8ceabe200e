namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>Makes models of people and monsters: whole ones from a <see cref="Look"/>, and single parts that the game dresses them with.</summary>
public static class Figure
{
    // What a part takes from its materials: three colours, and skin, which is this one turned on the colour wheel.
    static readonly (string Name, Paint Paint)[] Tints = [("_ColorA", Paint.White), ("_ColorB", Paint.White), ("_ColorC", Paint.White), ("_R", Paint.Skin1)];

    /// <summary>A skeleton and one mesh, so that a figure costs one draw.</summary>
    /// <param name="detail">1 for portraits, 0.75 for battles, 0.55 for crowds.</param>
    public static Model Make(string name, Look look, float detail = 1)
    {
        var m = new MeshKit { Jitter = 0.03f, Detail = detail };
        foreach (string part in look.Parts.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            FigureParts.Draw(part, m, look);
        FigureParts.Hold(m, Bone.Weapon, look.Weapon, look);
        FigureParts.Hold(m, Bone.Shield, look.Shield, look);
        var nodes = Skeleton.Nodes(look.Build);
        nodes.Add(new("Body", 0, Vector3.Zero, Quaternion.Identity, 1, 0));
        return new(name, [.. nodes], [m.ToFigureMesh(name, Skeleton.BoneNames, [], FigureMaterials.Character)]);
    }

    /// <summary>One part alone, coloured by its material. It moves with the bones of the body that it is put on.</summary>
    public static Model MakePart(string name, string part)
    {
        bool isHair = part.StartsWith("hair") || part.StartsWith("beard");
        var look = new Look(name, new(), Paint.Tinted(4), isHair ? Paint.Tinted(1) : Paint.Ink, Paint.Tinted(1), Paint.Tinted(2), Paint.Tinted(3), part);
        return Tinted(name, Skeleton.BoneNames, isHair ? FigureMaterials.Hair : FigureMaterials.Dyed, m => FigureParts.Draw(part, m, look));
    }

    /// <summary>Something to hold, carry or show: its origin is the grip or the bottom centre.</summary>
    public static Model MakeItem(string name, Action<MeshKit> draw) => Tinted(name, [], FigureMaterials.Dyed, draw);

    static Model Tinted(string name, string[] bones, Material material, Action<MeshKit> draw)
    {
        var m = new MeshKit { Jitter = 0.03f, Detail = 0.75f };
        draw(m);
        var tints = Tints.Select(t => new MeshTint(t.Name, new Vector3(t.Paint.R, t.Paint.G, t.Paint.B) / 255)).ToArray();
        bool hasSkin = m.Corners.ToArray().Any(c => c.Paint.Tint == 4);
        Material[] materials = hasSkin ? [material, FigureMaterials.Skin] : [material];
        return new(name, [new(name, -1, Vector3.Zero, Quaternion.Identity, 1, 0)], [m.ToFigureMesh(name, bones, tints, materials)]);
    }
}

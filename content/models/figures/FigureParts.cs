namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>All parts that a figure can be put together from, by name.</summary>
public static class FigureParts
{
    static readonly Dictionary<string, Action<MeshKit, Look>> All = new(new[]
    {
        BodyParts.Parts, HairParts.Parts, Headgear.Parts, Clothing.Parts, GlovesAndBoots.Parts, StoneBody.Parts,
    }.SelectMany(parts => parts));

    public static IEnumerable<string> Names => All.Keys;

    public static void Draw(string part, MeshKit m, Look look) => All[part](m, look);

    /// <summary>What the next triangles hang on.</summary>
    internal static void On(MeshKit m, Bone bone, Action part)
    {
        m.Bone = (int)bone;
        part();
    }

    /// <summary>The same part on the left and, mirrored, on the right.</summary>
    internal static void Both(MeshKit m, Bone left, Bone right, Action part)
    {
        On(m, left, part);
        m.Bone = (int)right;
        using (m.Stretch(-1, 1, 1))
            part();
    }

    /// <summary>Puts a weapon, a tool or a shield into a hand.</summary>
    public static void Hold(MeshKit m, Bone bone, string item, Look k)
    {
        m.Bone = (int)bone;
        switch (item)
        {
            case "sword":
                Weapons.Sword(m, k.Metal, Paint.Gold);
                break;
            case "axe2":
                using (m.At(0, 0, 0, 90))
                    Weapons.Axe(m, k.Metal.Shade(1.2f), Paint.Gold, true);
                break;
            case "crystal":
                Weapons.CrystalStaff(m, Paint.Water, k.Metal);
                break;
            case "sun":
                Weapons.SunStaff(m, k.Metal);
                break;
            case "dagger":
                if (bone == Bone.Shield)
                    using (m.At(-0.1f, -0.09f, 0, 0, 1, 90))
                        Weapons.Dagger(m, Paint.Steel, Paint.Teal);
                else
                    Weapons.Dagger(m, Paint.Steel, Paint.Teal);
                break;
            case "bow":
                using (m.At(-0.1f, -0.09f, 0.06f, 68, 1.2f, 50))
                    Weapons.Bow(m, Paint.Plank, k.Metal);
                break;
            case "round":
                using (m.At(0, 0, 0.04f, 62))
                    Weapons.RoundShield(m, k.Main, k.Metal);
                break;
            case "club":
                m.Lathe(0, -0.1f, 0, 7, Paint.Timber, [(0.04f, 0), (0.05f, 0.3f), (0.13f, 0.62f), (0.11f, 0.78f), (0, 0.84f)]);
                for (int i = 0; i < 5; i++)
                    using (m.At(0, 0.55f, 0, i * 72))
                        m.Rod(new(0.1f, 0, 0), new(0.2f, 0.03f, 0), 0.035f, 0.003f, Paint.Bone, 4);
                break;
            case "fork":
                m.Rod(new(0, -0.4f, 0), new(0, 0.5f, 0), 0.03f, 0.03f, Paint.Ink);
                for (int i = -1; i < 2; i++)
                {
                    m.Rod(new(0, 0.48f, 0), new(i * 0.13f, 0.56f, 0), 0.03f, 0.03f, Paint.Iron, 4);
                    m.Rod(new(i * 0.13f, 0.55f, 0), new(i * 0.13f, 0.82f, 0), 0.035f, 0.004f, Paint.Ember, 4);
                }
                break;
        }
    }
}

/*
 * Draws gloves, claws and boots once for the left side, and Both repeats them mirrored on the
 * right bone. Glove entries call Both themselves, while boot entries hand their colours and a
 * shaft height to Boots.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>Hands and feet.</summary>
static class GlovesAndBoots
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["gloves.plate"] = (m, k) => Both(m, Bone.HandL, Bone.HandR, () =>
        {
            m.Lathe(0, -0.13f, 0, 7, k.Metal, [(0.08f, 0), (0.12f, 0.13f)]);
            m.Pebble(0, -0.19f, 0.01f, 0.2f, 0.19f, 0.2f, k.Metal.Shade(0.9f), 2.8f, 8, 4);
        }),
        ["gloves.cuff"] = (m, k) => Both(m, Bone.HandL, Bone.HandR, () => m.Lathe(0, -0.13f, 0, 7, Paint.Leather.Shade(0.85f), [(0.085f, 0),
            (0.1f, 0.12f), (0.08f, 0.13f)])),
        ["gloves.sleeve"] = (m, k) => Both(m, Bone.HandL, Bone.HandR, () =>
        {
            m.Lathe(0, -0.13f, 0, 8, k.Main, [(0.15f, 0), (0.08f, 0.17f)]);
            // The trim begins 0.01 below the sleeve and bulges from 0.15 to 0.157, so it wraps the
            // wide lower opening instead of lying level with the cloth.
            m.Lathe(0, -0.14f, 0, 8, k.Metal, [(0.15f, 0), (0.157f, 0.01f), (0.15f, 0.035f)]);
        }),
        ["gloves.claw"] = (m, k) => Both(m, Bone.HandL, Bone.HandR, () =>
        {
            // Three claws have roots 0.05 apart and tips 0.07 apart, so they spread.
            for (int i = -1; i < 2; i++)
                m.Rod(new(i * 0.05f, -0.24f, 0.04f), new(i * 0.07f, -0.33f, 0.08f), 0.03f, 0.004f, Paint.Bone, 4);
        }),
        ["boots.plate"] = (m, k) => Boots(m, k.Metal, Paint.Gold, 0.2f),
        ["boots.tall"] = (m, k) => Boots(m, Paint.Leather.Shade(0.78f), Paint.Leather,
            0.2f),
        ["boots.soft"] = (m, k) => Boots(m, k.Second.Shade(0.8f), k.Metal, 0.1f),
        ["boots.fur"] = (m, k) => Boots(m, Paint.Leather.Shade(0.7f), Paint.Linen, 0.2f),
        ["boots.claw"] = (m, k) =>
        {
            // Boots has finished both feet when it returns, so the claws need their own pass over
            // the two bones.
            Boots(m, k.Skin.Shade(0.8f), k.Skin, 0.1f);
            Both(m, Bone.FootL, Bone.FootR, () =>
            {
                for (int i = -1; i < 2; i++)
                    m.Rod(new(i * 0.06f, -0.22f, 0.2f), new(i * 0.08f, -0.25f, 0.3f), 0.03f, 0.004f, Paint.Bone, 4);
            });
        },
    };

    /// <summary>
    /// The foot stays the same for each height; only the shaft and its trim depend on it.
    /// </summary>
    static void Boots(MeshKit m, Paint c, Paint trim, float high) => Both(m, Bone.FootL, Bone.FootR, () =>
    {
        m.Box(0, -0.26f, 0.05f, 0.21f, 0.15f, 0.34f, c, 0.06f, 0.92f);
        m.Lathe(0, -0.18f, 0, 7, c.Shade(1.06f), [(0.1f, 0), (0.115f, high)]);
        // The trim starts 0.01 below the top of the shaft to cover its edge. A height of 0.2 ends
        // the shaft at 0.02 and puts the trim from 0.01 to 0.07; a height of 0.1 lowers both by
        // 0.1.
        m.Lathe(0, -0.19f + high, 0, 7, trim, [(0.115f, 0), (0.13f, 0.02f), (0.115f, 0.06f)]);
    });
}

/*
 * Registers four small models and draws them from simple solids. AddModels pairs each name with a
 * callback, and CreateModel runs that callback on a fresh MeshKit and turns the result into a
 * model. Sheep, Hen and Pet draw legs and body first and leave the rest to Head, which puts it in
 * a part of its own so that a clip can move it. Dog and cat share Pet and differ in fur, size and
 * ears.
 */
namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>
/// The animals that live at the houses. Each has a part "Head", which content/models/clips/animals.anim moves.
/// </summary>
sealed class Animals : IModelProvider
{
    /// <summary>The names of the marks in the models of houses at which animals stand.</summary>
    public static readonly string[] Kinds = ["Sheep", "Hen", "Dog", "Cat"];

    public void AddModels(ModelList all)
    {
        all.Add("animal_sheep", name => CreateModel(name, Sheep));
        all.Add("animal_hen", name => CreateModel(name, Hen));
        all.Add("animal_dog", name => CreateModel(name, m => Pet(m, Paint.Leather, 1, earsHang: true)));
        all.Add("animal_cat", name => CreateModel(name, m => Pet(m, Paint.Ginger, 0.75f, earsHang: false)));
    }

    static Model CreateModel(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit();
        draw(m);
        return m.ToSceneryModel(name);
    }

    /// <summary>
    /// Draws the head with the neck as its origin, so coordinates inside draw count from there: the
    /// sheep's face at 0.08 lies at 0.5 + 0.08 = 0.58 above the ground. Renaming the part would cut
    /// it off from the clip.
    /// </summary>
    static void Head(MeshKit m, float y, float z, Action draw)
    {
        // NewPart is given no height, so the transform around it supplies one.
        using (m.Transform(0, y, z))
        using (m.NewPart("Head", 0, 0))
            draw();
    }

    /// <summary>
    /// Draws a front and a back leg on one side and lets Mirror add the other side, which makes
    /// four.
    /// </summary>
    static void Legs(MeshKit m, float x, float z, float h, Paint paint) =>
        m.Mirror(() =>
        {
            foreach (int end in new[] { -1, 1 })
                m.Box(x, 0, end * z, 0.1f, h, 0.1f, paint);
        });

    static void Sheep(MeshKit m)
    {
        Legs(m, 0.16f, 0.2f, 0.25f, Paint.Ink);
        m.Ellipsoid(0, 0.45f, 0, 0.62f, 0.55f, 0.85f, Paint.Bone, 2.4f, 8, 4, Paint.White);
        Head(
            m,
            0.5f,
            0.3f,
            () =>
            {
                m.Ellipsoid(0, 0.08f, 0.2f, 0.28f, 0.28f, 0.38f, Paint.Ink.Mix(Paint.StoneDark, 0.3f), 2.4f, 6, 3);
                m.Ball(0, 0.22f, 0.12f, 0.26f, Paint.White, 5);
                m.Box(0, 0.1f, 0.1f, 0.5f, 0.07f, 0.1f, Paint.Ink);
            }
        );
    }

    static void Hen(MeshKit m)
    {
        m.Mirror(() => m.Box(0.06f, 0, 0, 0.04f, 0.14f, 0.04f, Paint.Ochre));
        m.Ellipsoid(0, 0.26f, 0, 0.32f, 0.3f, 0.42f, Paint.White, 2, 6, 3);
        m.Rod(new(0, 0.28f, -0.12f), new(0, 0.5f, -0.3f), 0.1f, 0.02f, Paint.Linen, 4);
        Head(
            m,
            0.3f,
            0.1f,
            () =>
            {
                m.Ball(0, 0.17f, 0.08f, 0.2f, Paint.White, 5);
                m.Box(0, 0.25f, 0.08f, 0.05f, 0.1f, 0.15f, Paint.Red);
                m.Rod(new(0, 0.16f, 0.15f), new(0, 0.14f, 0.28f), 0.05f, 0, Paint.Ochre, 4);
            }
        );
    }

    /// <summary>
    /// The size scales body, legs, neck position and the path of the tail, but neither the tail's
    /// thickness nor the shapes of the head. The cat, at 0.75, thus has a head as large as the
    /// dog's on a smaller body, with its neck at 0.42 * 0.75 = 0.315.
    /// </summary>
    static void Pet(MeshKit m, Paint fur, float size, bool earsHang)
    {
        Legs(m, 0.1f * size, 0.18f * size, 0.25f * size, Paint.Linen);
        m.Ellipsoid(0, 0.33f * size, 0, 0.34f * size, 0.32f * size, 0.66f * size, fur, 2.6f, 6, 3);
        m.Tube(
            fur,
            4,
            [
                (0, 0.36f * size, -0.28f * size, 0.06f),
                (0, 0.5f * size, -0.45f * size, 0.05f),
                (0, 0.7f * size, -0.42f * size, 0.03f),
            ],
            Paint.Linen
        );
        Head(
            m,
            0.42f * size,
            0.24f * size,
            () =>
            {
                m.Ball(0, 0.12f, 0.08f, 0.34f, fur);
                m.Box(0, 0.02f, 0.24f, 0.14f, 0.1f, earsHang ? 0.2f : 0.06f, Paint.Linen);
                // Both kinds of ear start at the same point. Hanging ones drop to 0.02 and stay
                // thick, upright ones rise to 0.4 and taper to a tip.
                m.Mirror(() =>
                    m.Rod(
                        new(0.1f, 0.24f, 0.06f),
                        earsHang ? new(0.22f, 0.02f, 0.06f) : new(0.13f, 0.4f, 0.06f),
                        0.07f,
                        earsHang ? 0.06f : 0,
                        fur.Shade(0.7f),
                        4
                    )
                );
            }
        );
    }
}

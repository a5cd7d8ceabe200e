/*
 * Registers the labyrinth's models by name: one set for each style, with the style at the start of
 * the name, and objects that all styles share. Apart from the floor veil, each is drawn into a new
 * MeshKit and gets baked occlusion. The local functions decide the material: Add replaces it with
 * the shared torch-lit one, and AddSelfLit keeps what the kit made. The veil bypasses both because
 * it needs an unlit material of its own.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>The pieces from which the game builds a labyrinth. It lights them according to their halos.</summary>
sealed class LabyrinthModels : IModelProvider
{
    /// <summary>
    /// Floors are numbered from 1 up to this value, so a style has the models "_floor_1" to
    /// "_floor_4".
    /// </summary>
    public const int FloorVariants = 4;

    /// <summary>The materials of everything that the torch of the squad's leader lights.</summary>
    static readonly Material[] TorchLitMaterials = [CreateTorchLitMaterial("dungeon")];

    public void AddModels(ModelList all)
    {
        foreach (var (style, dungeon) in LabyrinthStyle.All)
        {
            AddVariants(FloorVariants, style + "_floor", dungeon.Floor);
            AddVariants(2, style + "_hole", dungeon.HoleFilling);
            AddVariants(3, style + "_ground", dungeon.Ground);
            AddVariants(2, style + "_footing", dungeon.Footing);
            Add(style + "_bank", dungeon.Bank);
            // All four walls come from the same method and differ only in the decoration passed to
            // it, so a change to Wall reaches each of them.
            Add(style + "_wall", m => dungeon.Wall(m));
            Add(style + "_wall_torch", m => dungeon.Wall(m, LabyrinthStyle.Torch));
            Add(style + "_wall_chains", m => dungeon.Wall(m, LabyrinthStyle.Chains));
            Add(style + "_wall_banner", m => dungeon.Wall(m, dungeon.Banner));
            Add(style + "_entrance", dungeon.Entrance);
            Add(style + "_exit", dungeon.Exit);
            Add(style + "_column", m => dungeon.Column(m, false));
            Add(style + "_column_candle", m => dungeon.Column(m, true));
            Add(style + "_corner", dungeon.Corner);
            Add(style + "_stalagmite_1", m => dungeon.Stalagmite(m, 1));
            Add(style + "_stalagmite_2", m => dungeon.Stalagmite(m, 0.7f));
            Add(style + "_boulders", dungeon.Boulders);
            Add(style + "_crystals", dungeon.Crystals);
        }
        // Registered outside the loop, since one model of the candles serves all styles.
        Add("dungeon_candles", LabyrinthStyle.Candles);

        AddSelfLit("wonder_chest_wood", m => LabyrinthObjects.Chest(m, Paint.Plank, Paint.TimberDark));
        AddSelfLit("wonder_chest_iron", m => LabyrinthObjects.Chest(m, Paint.Timber, Paint.Steel.Shade(0.85f)));
        AddSelfLit("wonder_treasury", LabyrinthObjects.Treasury);
        AddSelfLit("wonder_fountain", LabyrinthObjects.Fountain);
        AddSelfLit("wonder_bounty", LabyrinthObjects.Bounty);
        AddSelfLit("wonder_phoenix", LabyrinthObjects.Phoenix);
        AddSelfLit("wonder_tent", LabyrinthObjects.Tent);
        AddSelfLit("wonder_cage", LabyrinthObjects.Cage);
        Add("enemy_shade", LabyrinthObjects.ShadowFigure);
        // The last argument rises by 4 with each rank, from 0 for a normal enemy to 12 for a boss.
        Add("stand_enemy_normal", m => LabyrinthObjects.Stand(m, Paint.Autumn, 0));
        Add("stand_enemy_medium", m => LabyrinthObjects.Stand(m, Paint.Rust, 4));
        Add("stand_enemy_hard", m => LabyrinthObjects.Stand(m, Paint.Red, 8));
        Add("stand_enemy_boss", m => LabyrinthObjects.Stand(m, Paint.Violet.Mix(Paint.Red, 0.5f), 12));
        Add(
            "stand_leader",
            m =>
            {
                using (m.Transform(0, 0, 0, scale: 2.1f))
                    LabyrinthObjects.Stand(m, Paint.Blue.Shade(1.3f), 0); // The game scales the leader and his stand down.
            }
        );

        Add("wooden_figure", LabyrinthObjects.WoodenFigure);
        all.Add("dungeon_veil", CreateFloorShade);

        void Add(string name, Action<MeshKit> draw) =>
            all.Add(name, _ => WithMaterials(CreateModel(name, draw), TorchLitMaterials));

        // These objects have enough light of their own, so the leader's torch does not light them.
        void AddSelfLit(string name, Action<MeshKit> draw) => all.Add(name, _ => CreateModel(name, draw));

        void AddVariants(int count, string name, Action<MeshKit, int> draw)
        {
            // The name counts from 1 and the variant from 0, so "_ground_3" draws variant 2. Each
            // pass of foreach has its own variant, which a function called later still sees; the
            // functions from a for loop would share one variable.
            foreach (int variant in Enumerable.Range(0, count))
                Add($"{name}_{variant + 1}", m => draw(m, variant));
        }
    }

    /// <summary>Creates a half-transparent plate that darkens a floor.</summary>
    static Model CreateFloorShade(string name)
    {
        var m = new MeshKit { BrightnessVariation = 0 };
        // The plate measures 1 by 1 around the origin. It lies 0.012 above y = 0 so that it does
        // not flicker against a floor at that height.
        m.Quad(
            new(-0.5f, 0.012f, 0.5f),
            new(0.5f, 0.012f, 0.5f),
            new(0.5f, 0.012f, -0.5f),
            new(-0.5f, 0.012f, -0.5f),
            Paint.Ink.Shade(0.4f)
        );
        var dark = new Material("veil") { Shader = Shader.Unlit };
        dark.SetFloat("_Alpha", 0.5f);
        return WithMaterials(m.ToSceneryModel(name), [dark]);
    }

    /// <summary>
    /// Runs once, for the static array, so all torch-lit models refer to the same material. Its
    /// _CharacterPos starts at zero.
    /// </summary>
    static Material CreateTorchLitMaterial(string name)
    {
        var material = new Material(name);
        material.SetVector("_CharacterPos", Vector4.Zero);
        return material;
    }

    static Model CreateModel(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit();
        draw(m);
        // Baking works on the shapes already in the kit, so it has to follow the drawing and come
        // before the conversion to a model.
        m.BakeOcclusion(0.045f, 0.6f);
        return m.ToSceneryModel(name);
    }

    /// <summary>
    /// Returns a new model instead of changing the given one. Halo meshes pass through with their
    /// own materials, and the others are rebuilt from the same vertices and indices with the new
    /// ones. A rebuilt mesh carries only what is passed here, so any further property that it needs
    /// must be added to this copy.
    /// </summary>
    static Model WithMaterials(Model model, Material[] materials) =>
        new(
            model.Name,
            model.Nodes,
            [
                .. model.Meshes.Select(mesh =>
                    mesh.IsHalo
                        ? mesh
                        : new Mesh(mesh.Name, mesh.Vertices, mesh.Indices, mesh.VisibleIndexCount)
                        {
                            Materials = materials,
                        }
                ),
            ]
        );
}

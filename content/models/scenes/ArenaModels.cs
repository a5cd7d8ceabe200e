namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Places where figures fight or are shown, and the marks on their ground.</summary>
sealed class ArenaModels : IModelProvider
{
    public void AddModels(ModelList all)
    {
        all.Add("stage", Stage.CreateModel);
        all.Add("arena", Arena.CreateModel);
        all.Add("cell_reach", name => Arena.CreateCellMarker(name, Paint.Reach));
        all.Add("cell_danger", name => Arena.CreateCellMarker(name, Paint.Danger));
        all.Add("cell_turn", name => Arena.CreateCellMarker(name, Paint.Turn));
        all.Add("side_own", name => Arena.CreateSideDisc(name, Paint.Blue.Shade(1.3f)));
        all.Add("side_enemy", name => Arena.CreateSideDisc(name, Paint.Red.Shade(1.15f)));
        all.Add("opponent_fog", CreateFog);
    }

    /// <summary>The fog that hides an opponent's heroes. It covers the three columns that he can use.</summary>
    static Model CreateFog(string name)
    {
        // The fog glows a little. Otherwise, its sides would look like rock.
        Paint shade = Paint.FromHex(0x8795C4).Glow(0.6f);
        Paint light = Paint.FromHex(0xD9E1F5).Glow(0.6f);
        var m = new MeshKit { BrightnessVariation = 0, Motion = 0.25f };
        for (int layer = 0; layer < 3; layer++)
        for (float x = -2.1f; x < 2.2f; x += 1.05f)
        for (float z = -5.4f; z < 5.5f; z += 1.2f)
        {
            float size = m.GetRandom(1.9f, 2.6f) - layer * 0.35f;
            var paint = shade.Mix(light, layer * 0.4f + m.GetRandom(0, 0.15f));
            m.Ellipsoid(
                x + m.GetRandom(-0.4f, 0.4f),
                0.3f + layer * 0.75f + m.GetRandom(-0.15f, 0.15f),
                z + m.GetRandom(-0.4f, 0.4f),
                size,
                size * 0.62f,
                size,
                paint,
                2,
                9,
                5,
                paint.Mix(light, 0.5f)
            );
        }
        return m.ToSceneryModel(name);
    }
}

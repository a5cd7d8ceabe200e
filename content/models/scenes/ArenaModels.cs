namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Where figures fight or are shown, and the marks on the ground there.</summary>
sealed class ArenaModels : IModels
{
    public void AddTo(ModelList all)
    {
        all.Add("stage", Stage.Make);
        all.Add("arena", Arena.Make);
        all.Add("cell_reach", name => Arena.CellMarker(name, Paint.Reach));
        all.Add("cell_danger", name => Arena.CellMarker(name, Paint.Danger));
        all.Add("cell_turn", name => Arena.CellMarker(name, Paint.Turn));
        all.Add("side_own", name => Arena.SideDisc(name, Paint.Blue.Shade(1.3f)));
        all.Add("side_enemy", name => Arena.SideDisc(name, Paint.Red.Shade(1.15f)));
        all.Add("opponent_fog", Fog);
    }

    /// <summary>A bank of cloud over the three columns on which an opponent places his heroes, higher than they are.</summary>
    static Model Fog(string name)
    {
        var m = new MeshKit();
        for (float x = -1.6f; x < 2; x += 1.6f)
            for (float z = -5; z < 5.1f; z += 1.25f)
                m.Leaves(x + m.Random(-0.3f, 0.3f), m.Random(0.8f, 1.4f), z, m.Random(1.3f, 1.7f), Paint.Linen.Mix(Paint.Blue, m.Random(0.05f, 0.2f)));
        return m.ToScenery(name);
    }
}

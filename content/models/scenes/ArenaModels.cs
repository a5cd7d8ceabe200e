namespace Korvo.ContentBuilder.Models;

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
    }
}

namespace Korvo.Game.Labyrinth;

using Korvo.Extensions;

public sealed partial class BattleLabyrinthCell
{
    const int MarkedColumns = 4;
    const float UsualScale = 0.35f;

    /// <summary>Far ahead, only bosses have a marker.</summary>
    public override bool IsTypeMarkerVisible() =>
        DifferenceBetweenCurrent <= MarkedColumns ? base.IsTypeMarkerVisible() : IsBossBattle;

    public override string GetCellTypeMarkerSprite() => BattleSign?.MarkerSprite.OrEmpty() ?? "";

    public override string GetCellTooltipIcon() => BattleSign?.TooltipIcon.OrEmpty() ?? "";

    public override string GetTooltipDescription() => Translated(BattleSign?.DescriptionKey);

    public override string GetTooltipNotActiveDescription() => Translated(BattleSign?.NotActiveDescriptionKey);

    /// <summary>The stand below the enemy.</summary>
    public string GetStandContentKey() => BattleSign?.UnitStand.OrEmpty() ?? "";

    public float GetEnemyContainerScale() => BattleSign?.Scale ?? UsualScale;

    BattleCellConfig BattleSign => Signs.TryGetBattleCellConfig(BattleDifficult, out var sign) ? sign : null;
}

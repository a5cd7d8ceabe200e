/*
 * Finds the marker, icons, texts, stand and scale of a battle by its difficulty. BattleConfig
 * searches the tile set config on each read and is null if no entry matches, so the sprite and
 * stand getters then return an empty text.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Extensions;

public sealed partial class BattleLabyrinthCell
{
    /// <summary>
    /// At a distance of 4 the base class still decides; from 5 on, IsBossBattle does.
    /// </summary>
    const int MaxMarkerDistance = 4;
    const float DefaultScale = 0.35f;

    /// <summary>Whether the cell has a marker. Far ahead of the squad, only cells with bosses have one.</summary>
    public override bool IsTypeMarkerVisible() =>
        DifferenceBetweenCurrent <= MaxMarkerDistance ? base.IsTypeMarkerVisible() : IsBossBattle;

    public override string GetCellTypeMarkerSprite() => BattleConfig?.MarkerSprite.GetKeyOrEmpty() ?? "";

    public override string GetCellTooltipIcon() => BattleConfig?.TooltipIcon.GetKeyOrEmpty() ?? "";

    public override string GetTooltipDescription() => TranslateOrEmpty(BattleConfig?.DescriptionKey);

    public override string GetTooltipNotActiveDescription() => TranslateOrEmpty(BattleConfig?.NotActiveDescriptionKey);

    /// <summary>The stand below the enemy.</summary>
    public string GetStandContentKey() => BattleConfig?.UnitStand.GetKeyOrEmpty() ?? "";

    /// <summary>
    /// The default applies only without an entry; a configured 0 stays 0.
    /// </summary>
    public float GetEnemyContainerScale() => BattleConfig?.Scale ?? DefaultScale;

    BattleCellConfig BattleConfig => TileSetConfig.TryGetBattleCellConfig(BattleDifficult, out var sign) ? sign : null;
}

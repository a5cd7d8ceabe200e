/*
 * Refers to layers by text, so each string must match the name of an engine layer exactly. The
 * compiler does not notice a mismatch.
 */
namespace Korvo.Const;

/// <summary>The names of the layers of scene objects.</summary>
public static class LayersConst
{
    public const string BATTLE_UNIT_LAYER = "BattleUnit";
    public const string GHOST_UNIT_LAYER = "BattleGhost";
    public const string CITY_MOVE_ZONE_LAYER = "CityMoveZone";
    public const string GROUND_LAYER = "Ground";
    public const string UI_LAYER = "UI";
    public const string PHOTO_LAYER = "Photo";
    public const string NON_PHOTO_LAYER = "NonPhoto";
}

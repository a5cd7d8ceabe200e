namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The change of the player's rating, shown among the rewards of a battle. The count is the change.</summary>
public sealed class EloRatingItem(ItemContext context) : ShownItem(context)
{
    public int RatingStart { get; set; }

    public override ItemType ItemType => ItemType.NONE;
    public override string ItemIcon => "pvp_icon_points";
    public override string ItemIconSmall => ItemIcon;
    public override string Uid => "";
    public override string ItemNameLocalized => "eloRating_name".Translate();
    public override string LocalizedDescription => "eloRating_desc".Translate();

    public List<string> BattleRatingFormattedChanges => GetChangeStrings();

    /// <summary>Returns the rating before the battle, a plus if it has risen, and the change.</summary>
    public List<string> GetChangeStrings() =>
        [$"{RatingStart}", BaseItemCount >= 1 ? "+" : "", BaseItemCount == 0 ? "" : $"{BaseItemCount}"];

    public sealed class Factory : Factory<EloRatingItem>;
}

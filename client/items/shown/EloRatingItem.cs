namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Stands among the rewards of a battle for the change of the rating, which is its count.</summary>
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

    /// <summary>The rating before the battle, a plus if it has risen, and the change.</summary>
    public List<string> GetChangeStrings() =>
        [$"{RatingStart}", BaseItemCount >= 1 ? "+" : "", BaseItemCount == 0 ? "" : $"{BaseItemCount}"];

    public sealed class Factory : Factory<EloRatingItem>;
}

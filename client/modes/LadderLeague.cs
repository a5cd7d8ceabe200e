namespace Korvo.Game.Ladder;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>One league of the ladder's season.</summary>
public sealed class LadderLeague(SeasonTierInfoModel tier, ItemFactory itemFactory, ItemHelper itemHelper)
{
    public string Id => tier.TierId;
    /// <summary>The key of its name.</summary>
    public string Name => tier.TierName;
    public string Icon => tier.TierIcon;
    /// <summary>What every win in it brings.</summary>
    public List<ItemBase> GuranteedRewards { get; } = [.. (tier.guaranteedBattleReward ?? []).Select(itemFactory.GetItem).OfType<ItemBase>()];
    /// <summary>Those of them for which the player has no room.</summary>
    public List<ItemBase> PossibleMissedRewards => GuranteedRewards.FindAll(itemHelper.IsFull);

    public sealed class Factory : Factory<SeasonTierInfoModel, LadderLeague>;
}

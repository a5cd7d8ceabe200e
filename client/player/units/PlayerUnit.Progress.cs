namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

// How the hero joins the player, and the requirements for the next level, star and rarity.
public sealed partial class PlayerUnit
{
    public const string IS_INVITE_ANIMATION_REQUESTED = "IsInviteAnimationRequested_";
    public const string IS_INVITE_ANIMATION_PLAYED = "IsInviteAnimationPlayed_";
    public const string IS_HERO_VIEWED = "IsHeroViewed_";

    // ---- levels and stars ----

    public override int MaxLevel => _serverData.MaxLevel;
    public override bool IsMaxLevelReached => MaxLevel == _serverData.Level;
    public override bool IsStarLevelUpAvailable => _serverData.IsMaxLevel && !_serverData.IsMaxStar;

    /// <summary>Whether the hero has reached the highest level and got the last star.</summary>
    public bool IsFullyGrown => _serverData.IsMaxLevel && _serverData.IsMaxStar;

    /// <summary>The price of the next level in coins, and the coins that the player has.</summary>
    [Unused]
    public long[] LevelUpPriceSoft => [LevelUpPrice.FirstOrDefault()?.ItemCount ?? 0, playerCurrencies.GoldCount];
    public bool IsLevelCanBeUpgraded =>
        _serverData.UpgradeLevelPrice?.TrueForAll(part => playerCurrencies.IsHave(part.Id, part.Value)) ?? true;
    public bool IsLevelRequirementComplete => IsMaxLevelReached || _serverData.Level < playerLimits.HeroMaxLevelLimit;
    public bool IsLevelLimitsReached => IsMaxLevelReached || _serverData.Level == playerLimits.HeroMaxLevelLimit;

    public bool IsLevelUpPossible => !IsMaxLevelReached && IsLevelRequirementComplete && IsLevelCanBeUpgraded;

    /// <summary>
    /// The level that the barracks need before the hero can get the next level. Null if this level is reached, or if
    /// there are no barracks.
    /// </summary>
    [Unused]
    public BaseRequirementItem LevelUpRequirementItem =>
        IsLevelRequirementComplete || playerHouses.Barracks is not { } barracks
            ? null
            : itemFactory.GetRequirementItem(ItemType.BUILD.Of(HousesConst.BARRACKS_HOUSE, barracks.NextLevel));

    /// <summary>
    /// Whether the hero could get a star now, but no higher level, because the level of the barracks is too low.
    /// </summary>
    public bool IsHeldBackWithStar => IsStarLevelUpAvailable && _serverData.Level >= playerLimits.HeroMaxLevelLimit;
    public int NextBarracksLevel => playerHouses.Barracks?.NextLevel ?? 0;

    // The following members describe the hero's next star as a goal.
    string IGoal.GoalName => NameLocale;
    ContentReference IGoal.GoalIcon => new("star");
    int IGoal.GoalLevel => StarsCount + 1;
    List<ItemBase> IGoal.GoalPrice => StarUpPrice;

    public string LevelTooltip =>
        playerHouses.Barracks is { } barracks
            ? "battle_unit_widget.level_lock_toolip".Translate(barracks.Name, barracks.NextLevel)
            : "";

    // ---- rarity ----

    public override bool IsMaxRarityReached => _serverData.IsMaxRarity;

    /// <summary>Returns the player's tokens for this hero. They are a currency with the hero's template id.</summary>
    public long GetRarityTokensCount() => playerCurrencies.GetCurrencyItem(TemplateId)?.Count.Value ?? 0;

    public override long[] RarityTokenData => [GetRarityTokensCount(), _serverData.UpgradeRarityTokenCount];
    public float RarityTokenShare =>
        Math.Min(1, (float)GetRarityTokensCount() / Math.Max(1, _serverData.UpgradeRarityTokenCount));
    public string RarityTokenIconSmall => _rarityTokenConfig?.IconSmall?.ToString();
    public bool IsRarityCanBeUpgraded =>
        !IsMaxRarityReached && GetRarityTokensCount() >= _serverData.UpgradeRarityTokenCount;

    // ---- joining ----

    public bool IsInvitable => IsNeedShowLockedGlow && IsCanBeInvited;

    /// <summary>The floor of the tower that the player must win before the hero can be invited.</summary>
    public int UnlockLevel => _characterConfig?.UnlockOnTowerLevel ?? 0;
    public bool IsCanBeInvited => UnlockLevel < playerAccountInfo.TowerLevel;

    /// <summary>Whether the hero has joined the player, even if the hero's card has not been revealed yet.</summary>
    public bool GetRealAvailableStatus() => _serverData.IsAvailable;

    /// <summary>Whether the hero has joined the player, and the hero's card has been revealed.</summary>
    public bool IsAvailable => _serverData.IsAvailable && IsAnimationPlayed();
    public bool IsHeroViewed => IsFlagSet(IS_HERO_VIEWED) && IsFlagSet(IS_INVITE_ANIMATION_PLAYED);
    public bool IsNeedShowLockedGlow => !_serverData.IsAvailable && IsRarityCanBeUpgraded;

    [Unused]
    public bool IsCanInviteCharacter => !IsAvailable && IsRarityCanBeUpgraded;

    public bool IsAnimationRequested() => IsFlagSet(IS_INVITE_ANIMATION_REQUESTED);

    public bool IsAnimationPlayed() => !IsAnimationRequested() || IsFlagSet(IS_INVITE_ANIMATION_PLAYED);

    public void SetRequestInviteAnimationFlag()
    {
        if (!IsFlagSet(IS_INVITE_ANIMATION_PLAYED))
            Set(IS_INVITE_ANIMATION_REQUESTED);
    }

    public void SetInviteAnimationPlayedStatus() => Set(IS_INVITE_ANIMATION_PLAYED);

    public void UpdateViewStatus() => Set(IS_HERO_VIEWED);

    bool IsFlagSet(string flag) => accountInfoStorage.IsValueEquals(flag + Id, "1");

    void Set(string flag)
    {
        if (!IsFlagSet(flag))
            accountInfoStorage.SetValue(flag + Id, "1", ignoreIfEquals: false);
    }
}

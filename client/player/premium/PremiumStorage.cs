/*
 * Gives access to the bonuses in the client configs and to the text keys of the reminders.
 * OpenPopup of the premium services puts a reminder into the cache before it raises its message,
 * and the properties here read it back under the same cache name. Nothing is stored here, so each
 * read reflects the current configs and cache.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The bonuses of premium, and the texts of the current reminders.</summary>
[DataRoot("PremiumStorage")]
public sealed class PremiumStorage(
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    PlayerAccountInfo accountInfo,
    CacheDataController cache
)
{
    /// <summary>
    /// Null as long as the client configs have no value.
    /// </summary>
    public PremiumBonusItemsConfig PremiumBonuses => clientConfigs.Value?.PremiumBonusesConfig.Bonuses;
    public PremiumBonusItemsConfig SuperPremiumBonuses => clientConfigs.Value?.PremiumBonusesConfig.SuperPremiumBonuses;
    public PremiumBonusItemsConfig RubiesBonuses => clientConfigs.Value?.PremiumBonusesConfig.RubiesBonuses;

    [Unused]
    public bool IsPremiumUpgradeAvailable => accountInfo.IsPremium.Value && !accountInfo.IsSuperPremium.Value;

    [Unused]
    public bool IsNoPremiumActive => !accountInfo.IsPremium.Value && !accountInfo.IsSuperPremium.Value;

    /// <summary>
    /// Empty if no reminder is cached, as after the first advertisement, for which OpenPopup caches
    /// null.
    /// </summary>
    public string CurrentCheckpointLocalizationKey =>
        GetCheckpoint(UIConst.PREMIUM_CHECKPOINT_CACHE_NAME)?.LocalizationKey ?? "";
    public string CurrentSuperPremiumCheckpointLocalizationKey =>
        GetCheckpoint(UIConst.SUPER_PREMIUM_CHECKPOINT_CACHE_NAME)?.SuperPremimLocalizationKey ?? "";
    public bool IsCurrentCheckpointNull => CurrentCheckpointLocalizationKey == "";
    public bool IsCurrentSuperPremiumCheckpointNull => CurrentSuperPremiumCheckpointLocalizationKey == "";

    PremiumPromoCheckpointConfig GetCheckpoint(string cacheName) =>
        cache.GetData<PremiumPromoCheckpointConfig>(cacheName);
}

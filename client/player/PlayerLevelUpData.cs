/*
 * Turns the server's level-up record into item objects once, in the constructor, so that readers
 * get finished lists.
 */
namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>The rewards and the unlocked content of a new player level, for its popup.</summary>
public sealed class PlayerLevelUpData
{
    readonly PlayerLevelUpDto _playerLevelUpDto;

    public PlayerLevelUpData(PlayerLevelUpDto playerLevelUpDto, ItemFactory itemFactory, DynamicConfig dynamicConfig)
    {
        _playerLevelUpDto = playerLevelUpDto;
        // A missing reward list becomes an empty one, and records without an item are dropped, so
        // readers need no null checks.
        Rewards =
        [
            .. (playerLevelUpDto.Reward ?? [])
                .Select(record => itemFactory.GetItem(record))
                .Where(item => item != null),
        ];
        // Level reads the field assigned above, so that assignment must stay first. A level
        // without a config entry unlocks nothing.
        UnlockedContent =
        [
            .. (dynamicConfig.UnlockOnLevel.GetValueOrDefault(Level) ?? []).Select(itemFactory.GetUnlockContentItem),
        ];
    }

    public List<ItemBase> Rewards { get; }
    public List<BaseUnlockContentItem> UnlockedContent { get; }
    public bool IsOpeningAnything => UnlockedContent.Count > 0;
    public int Level => _playerLevelUpDto.Level;

    public sealed class PlayerLevelUpDataFactory : Factory<PlayerLevelUpDto, PlayerLevelUpData>;
}

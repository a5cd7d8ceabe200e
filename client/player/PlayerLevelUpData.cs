namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>What a new level has brought the player, as the window about it shows it.</summary>
public sealed class PlayerLevelUpData
{
    readonly PlayerLevelUpDto _playerLevelUpDto;

    public PlayerLevelUpData(
        PlayerLevelUpDto playerLevelUpDto,
        ItemFactory itemFactory,
        DynamicConfig dynamicConfig,
        RequirementsController requirements
    )
    {
        _playerLevelUpDto = playerLevelUpDto;
        Rewards =
        [
            .. (playerLevelUpDto.Reward ?? [])
                .Select(record => itemFactory.GetItem(record, null, Rarity.None))
                .Where(item => item != null),
        ];
        UnlockedContent =
        [
            .. (dynamicConfig.UnlockOnLevel.GetValueOrDefault(Level) ?? [])
                .Where(IsOpen)
                .Select(itemFactory.GetUnlockContentItem),
        ];

        // A recipe may still wait for a building or a technology; RecipeNews tells of it then.
        bool IsOpen(UnlockContentDto opened) =>
            opened.Type != UnlockContentType.Recipe
            || requirements.IsRequirementsCompleted(
                dynamicConfig.CraftRecipesMap.GetValueOrDefault(opened.Id ?? "")?.UsageRequirements
            );
    }

    public List<ItemBase> Rewards { get; }
    public List<BaseUnlockContentItem> UnlockedContent { get; }
    public bool IsOpeningAnything => UnlockedContent.Count > 0;
    public int Level => _playerLevelUpDto.Level;

    public sealed class PlayerLevelUpDataFactory : Factory<PlayerLevelUpDto, PlayerLevelUpData>;
}

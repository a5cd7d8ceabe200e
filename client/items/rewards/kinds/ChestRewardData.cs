/*
 * Adds a chest's name, assets and opening message, looked up by chest id in the client configs, to
 * the items that the base class creates.
 */
namespace Korvo.Game.Rewards;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>The content of an opened chest, and the assets that show the chest.</summary>
public sealed class ChestRewardData(ItemFactory itemFactory, SpecialReactiveProperty<ClientConfigs> clientConfigs)
    : RewardData(itemFactory)
{
    ChestConfig _chestConfig;

    public ContentReference UIAsset => _chestConfig?.UITemplate;
    public ContentReference ChestAsset => _chestConfig?.ChestTemplate;
    public string NameKey => _chestConfig?.Name;
    /// <summary>
    /// RewardModel.OpenChest also finds the chest in the queue by this name, so chests with the
    /// same event differ there only by their position.
    /// </summary>
    public override string OpenHandlerViewEventName => _chestConfig?.OpenChestEvent ?? base.OpenHandlerViewEventName;

    public override void SetRewardContainer(BaseRewardContainer container)
    {
        base.SetRewardContainer(container);
        if (container is not ChestRewardContainer chest)
            return;

        var chests = clientConfigs.Value.ChestsConfig;
        if (!chests.TryGetChest(chest.ChestId, out _chestConfig))
        {
            LogError($"Config for chest {chest.ChestId} not found. ChestRewardData error.");
            // The items were already created by the base call, so a chest with an unknown id still
            // shows its content, only with the default look.
            chests.TryGetChest("default_chest", out _chestConfig);
        }
    }

    public sealed class ChestFactory : Factory<ChestRewardData>;
}

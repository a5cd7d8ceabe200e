namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// A new worker in the town. The reward is shown before the server's list of workers contains the worker.
/// </summary>
public sealed class NewWorkerRewardData(ItemFactory itemFactory, Player player, DynamicConfig config)
    : RewardData(itemFactory)
{
    /// <summary>The new worker; null if the player's list already contains the worker.</summary>
    public WorkerUnit WorkerUnit;
    public WorkerTemplateDto TemplateDto;

    public override void SetRewardContainer(BaseRewardContainer container)
    {
        base.SetRewardContainer(container);
        if (container is not WorkerRewardContainer worker)
            return;
        TemplateDto = config.GetWorkerConfig(worker.TemplateId);
        if (TemplateDto != null)
            WorkerUnit = player.UnitStorage.CreateFakeWorker(TemplateDto);
    }

    public sealed class NewWorkerFactory : Factory<NewWorkerRewardData>;
}

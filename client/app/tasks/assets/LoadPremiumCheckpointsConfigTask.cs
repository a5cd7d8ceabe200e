/*
 * Loads the checkpoint groups through LoadAssetTask, which stores them and then calls Loaded. That
 * override only writes a log entry, and the base class completes the task after it returns.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;
using Korvo.Settings.Content;

public sealed class LoadPremiumCheckpointsConfigTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig> holder
)
    : LoadAssetTask<PremiumPromoCheckpointsGroupsConfig>(
        gameMessenger,
        holder,
        ResourceConst.PREMIUM_CHECKPOINTS_CONFIG_NAME
    )
{
    protected override void Loaded(PremiumPromoCheckpointsGroupsConfig asset) =>
        VantorLog.Log(LogCategory.TASK_SYSTEM, $"Loaded checkpoints config: {asset}");
}

/*
 * Loads the game configuration through LoadAssetTask, which stores the asset before Loaded logs it
 * and completes the task after that.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Logging;
using Korvo.Settings;

public sealed class LoadGameConfigTask(GameMessenger gameMessenger, SpecialReactiveProperty<GameConfig> holder)
    : LoadAssetTask<GameConfig>(gameMessenger, holder, ResourceConst.GAME_CONFIG_NAME)
{
    protected override void Loaded(GameConfig asset) =>
        VantorLog.Log(LogCategory.TASK_SYSTEM, $"Loaded game config: {asset}");
}

/*
 * Starts three loads without waiting in between, and keeps the texts in properties for whoever
 * needs them after the task. Each callback stores its text, releases the asset and then checks
 * whether all three texts are there, so the loads may finish in any order.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Loads data for developers without a server. If a file is missing, the task never ends.</summary>
public sealed class UpLocalMockTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public string PlayerDtoJson { get; private set; }
    public string ConfigJson { get; private set; }
    public string BattleConfigJson { get; private set; }

    /// <summary>
    /// An empty file counts as missing, so it also keeps the task from completing.
    /// </summary>
    bool IsLoaded =>
        !string.IsNullOrEmpty(PlayerDtoJson)
        && !string.IsNullOrEmpty(ConfigJson)
        && !string.IsNullOrEmpty(BattleConfigJson);

    public override void Start()
    {
        base.Start();
        // The last of these loads completes the task.
        Load("PlayerDTO", text => PlayerDtoJson = text, "Player DTO not found");
        Load("DynamicConfig", text => ConfigJson = text, "Dynamic config not found");
        Load("BattleConfigDTO", text => BattleConfigJson = text, "Battle configs not found");
    }

    void Load(string address, Action<string> onLoaded, string errorMessage) =>
        ResourceManager.Instance.Load<TextAsset>(address).OnLoadComplete += task =>
        {
            if (task.Handle.Result is { } text)
                onLoaded(text.Text);
            else
                VantorLog.LogError(LogCategory.TASK_SYSTEM, errorMessage);
            // The text is already stored as a string, so the asset is no longer needed.
            task.Release();
            if (IsLoaded)
                TaskComplete();
        };
}

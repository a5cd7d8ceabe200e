/*
 * Loads two assets side by side and decides the result after both. Each callback stores its asset
 * or adds to a shared error text, and OnAllLoaded completes or fails the task by that text. If one
 * load fails, the other asset is still stored.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Loads the visual configuration, and the database of model parts.</summary>
public sealed class LoadItemConfigsTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    SpecialReactiveProperty<ModelSettings> modelSettings
) : BaseTask(gameMessenger)
{
    string _errorText;

    public override void Start()
    {
        base.Start();
        // Without this reset, a second start would fail on the errors of the first, even with both
        // assets loaded.
        _errorText = "";

        var loads = new AsyncOperationList();
        loads.SetCompleteDelegate(OnAllLoaded);
        loads.RegisterDelegate(
            ResourceManager.Instance.Load<ClientConfigs>(ResourceConst.CLIENT_CONFIGS_NAME),
            task => StoreAsset(task, clientConfigs)
        );
        loads.RegisterDelegate(
            ResourceManager.Instance.Load<ModelSettings>(ResourceConst.MODEL_PART_SETTINGS_NAME),
            task =>
            {
                StoreAsset(task, modelSettings);
                task.Handle.Result?.InitDatabase(); // Nothing reads the database before this task has ended.
            }
        );
        loads.CanFinish(); // All loads are registered.
    }

    void StoreAsset<T>(ResourceTask<T> task, SpecialReactiveProperty<T> holder)
        where T : class
    {
        // The line break makes the error text non-empty even if there is no exception, so a
        // missing asset still fails the task.
        if (task.Handle.Result is { } asset)
            holder.Value = asset;
        else
            _errorText += task.Handle.Exception?.Message + "\n";
    }

    void OnAllLoaded()
    {
        if (_errorText == "")
            TaskComplete();
        else
            TaskError(_errorText);
    }
}

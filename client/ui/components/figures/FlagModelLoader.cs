namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>
/// Loads the flag of a rarity. The previous flag stays visible until the new one has loaded, or if the rarity has none.
/// </summary>
sealed class FlagModelLoader(Action<SceneObject> place)
{
    string _currentFlagModel;
    ResourceTask<SceneObject> _shown;
    ResourceTask<SceneObject> _loading;

    public event Action OnLoadingStarted;

    public void Show(Rarity rarity, UISettings settings, Transform placeholder)
    {
        if (settings?.GetFlagModel(rarity) is not { RuntimeKey: var address })
        {
            VantorLog.LogError(LogCategory.UI, $"Cant find flag model {rarity}");
            return;
        }
        if (address == "" || address == _currentFlagModel)
            return;
        _currentFlagModel = address;
        OnLoadingStarted?.Invoke();
        _loading?.Release();
        _loading = ResourceManager.Instance.Instantiate(
            address,
            new InstantiationParameters(Vector3.Zero, Quaternion.Identity, placeholder)
        );
        _loading.OnLoadComplete += Loaded;
    }

    void Loaded(ResourceTask<SceneObject> task)
    {
        // All flags have been downloaded before. So the file of a flag that fails is damaged, and it is not tried again.
        if (task != _loading || task.Handle.Result is not { } flag)
            return;
        _shown?.Release();
        _shown = task;
        _loading = null;
        flag.Transform.LocalPosition = Vector3.Zero; // Before, it was at the centre of the world.
        place(flag);
    }

    public void DestroyModel()
    {
        _shown?.Release();
        _loading?.Release();
        _shown = null;
        _loading = null;
        _currentFlagModel = null;
    }
}

namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The padlock on the card of the selected item: open or shut.</summary>
public sealed class LockButtonAnimationComponent : Component
{
    [Authored("unlocked")]
    SceneObject _unlockedObject;

    [Authored("locked")]
    SceneObject _lockedObject;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    public void UpdateLockStatus() => Show(asItIs: true);

    /// <summary>Shows at once what was just asked of the server, while the item still says the opposite.</summary>
    public void PlayLockAnimation() => Show(asItIs: false);

    void Show(bool asItIs)
    {
        if (_cacheDataController.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME) is not { } item)
            return;
        _lockedObject.SetActive(item.IsLocked == asItIs);
        _unlockedObject.SetActive(item.IsLocked != asItIs);
    }
}

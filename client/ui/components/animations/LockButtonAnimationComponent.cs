namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Shows with a padlock whether the selected item is locked.</summary>
public sealed class LockButtonAnimationComponent : Component
{
    [Authored("unlocked")]
    SceneObject _unlockedObject;

    [Authored("locked")]
    SceneObject _lockedObject;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    public void UpdateLockStatus() => Show(showsCurrentState: true);

    /// <summary>
    /// Shows the new state at once. The item itself changes only when the server has confirmed the request.
    /// </summary>
    public void PlayLockAnimation() => Show(showsCurrentState: false);

    void Show(bool showsCurrentState)
    {
        if (_cacheDataController.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME) is not { } item)
            return;
        bool isLocked = showsCurrentState ? item.IsLocked : !item.IsLocked;
        _lockedObject.SetActive(isLocked);
        _unlockedObject.SetActive(!isLocked);
    }
}

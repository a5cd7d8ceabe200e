namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Keeps one instance of a template below a place in the window, until another one is asked for.</summary>
public class BaseUIPrefabLoadLogic(Transform root, Action<SceneObject> onLoadComplete, bool isNeedResetRotation)
{
    readonly Transform _fxContent = root;
    readonly Action<SceneObject> _onLoadComplete = onLoadComplete;
    readonly bool _isNeedResetRotation = isNeedResetRotation;
    readonly ContentHandleDisposableAdapter _loadingDisposable = new();
    string _loadKey;

    public SceneObject LoadedObject { get; private set; }

    /// <summary>Hears that what was asked for will not come.</summary>
    public Action OnFailed { get; init; }

    /// <summary>
    /// Takes a key or a content reference; null clears the place. The instance before stays until the new one has come.
    /// </summary>
    public void Set(object obj)
    {
        string key = obj switch
        {
            ContentReference reference => reference.RuntimeKey,
            string text => text,
            _ => "",
        };
        if (key == "")
        {
            Clear();
            return;
        }
        if (key == _loadKey)
            return;
        _loadKey = key;
        var place = _isNeedResetRotation
            ? new InstantiationParameters(_fxContent.Position, Quaternion.Identity, _fxContent)
            : new InstantiationParameters(_fxContent);
        ResourceManager.Instance.Instantiate(key, place).OnLoadComplete += task => Loaded(task, key);
    }

    void Loaded(ResourceTask<SceneObject> task, string key)
    {
        if (key != _loadKey || !_fxContent)
        {
            task.Release();
            return;
        }
        if (!task.Handle.Result)
        {
            _loadKey = null; // It may be asked for again.
            OnFailed?.Invoke();
            return;
        }
        _loadingDisposable.SetHandle(task.Handle);
        LoadedObject = task.Handle.Result;
        _onLoadComplete?.Invoke(LoadedObject);
    }

    /// <summary>What is still on its way is dropped when it comes.</summary>
    public void Clear()
    {
        _loadKey = null;
        LoadedObject = null;
        _loadingDisposable.Dispose();
    }
}

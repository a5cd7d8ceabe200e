namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Shows an instance of a template in a window, until another template is requested.</summary>
public class BaseUIPrefabLoadLogic(Transform root, Action<SceneObject> onLoadComplete, bool isNeedResetRotation)
{
    /// <summary>The parent of the instance.</summary>
    readonly Transform _fxContent = root;
    readonly Action<SceneObject> _onLoadComplete = onLoadComplete;
    readonly bool _isNeedResetRotation = isNeedResetRotation;
    readonly ContentHandleDisposableAdapter _loadingDisposable = new();
    string _loadKey;

    public SceneObject LoadedObject { get; private set; }

    /// <summary>Called when the requested template could not be created.</summary>
    public Action OnFailed { get; init; }

    /// <summary>
    /// Requests a template by its key or content reference; null removes the instance. The previous instance stays
    /// until the new one has loaded, so also if that fails.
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
            _loadKey = null; // so that it can be requested again
            OnFailed?.Invoke();
            return;
        }
        _loadingDisposable.SetHandle(task.Handle);
        LoadedObject = task.Handle.Result;
        _onLoadComplete?.Invoke(LoadedObject);
    }

    /// <summary>Removes the instance. One that is still loading is released when it has loaded.</summary>
    public void Clear()
    {
        _loadKey = null;
        LoadedObject = null;
        _loadingDisposable.Dispose();
    }
}

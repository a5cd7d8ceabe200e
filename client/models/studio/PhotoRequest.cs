namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Provides the model for a portrait. Returns false if the caller no longer needs the portrait. Otherwise, the callback
/// is called with the model, or with null and whether another request may help.
/// </summary>
public delegate bool LoadModelAction(string modelName, Action<bool, SceneObject> onModelLoaded);

/// <summary>A portrait to create, and the callbacks of all components that wait for it.</summary>
public sealed class PhotoRequest
{
    public readonly List<LoadModelAction> LoadDelegats = [];

    /// <summary>
    /// Identifies what the portrait shows, in memory and in the preferences. This is the
    /// <see cref="Korvo.Game.Player.AvatarSourceData.ModelName"/>.
    /// </summary>
    public readonly string Uid;
    public readonly string ModelNameForLoad;
    public readonly string AnimatorOverride;
    public SceneObject Visual;
    public bool Canceled;

    /// <summary>The portrait. Its ModelName is the model to load, not the <see cref="Uid"/>.</summary>
    public PhotoResult PhotoResult;

    /// <summary>The component that has requested a portrait from a file; null for one that is rendered.</summary>
    public Component CacheLoadOwner;

    /// <summary>The file name without extension; empty if the portrait is not to be stored.</summary>
    public string PNGFileName;
    public string Background;
    public CharacterPresetData PhotoSettings;

    readonly RealmStopwatch _processingStopwatch;

    public PhotoRequest(
        string uid,
        string animatorOverride,
        string modelNameForLoad,
        SpecialReactiveProperty<EnvironmentType> realmType
    )
    {
        Uid = uid;
        AnimatorOverride = animatorOverride;
        ModelNameForLoad = modelNameForLoad;
        PhotoResult = new() { ModelName = modelNameForLoad };
        _processingStopwatch = new(realmType);
    }

    public event Action<PhotoResult> OnAvatarIsReady;

    /// <summary>Raised when the portrait has failed; true if another request may help.</summary>
    public event Action<bool> OnAvatarFailed;

    /// <summary>Raised when the model has been loaded. The studio then renders it.</summary>
    public event Action OnRequestReadyToPhoto;

    /// <summary>Raised when there will be no model. The studio then continues with the next request.</summary>
    public event Action SkipRequest;

    public void SubscribeAvatarIsReady(
        Action<PhotoResult> onAvatarIsReady,
        Action<bool> onAvatarFailed,
        LoadModelAction loadModel
    )
    {
        // A callback that is already subscribed is not added twice.
        OnAvatarIsReady -= onAvatarIsReady;
        OnAvatarIsReady += onAvatarIsReady;
        OnAvatarFailed -= onAvatarFailed;
        OnAvatarFailed += onAvatarFailed;

        if (loadModel != null)
            LoadDelegats.Add(loadModel);
    }

    public void StartLoadModel(Action onLoadComplete, Action onNeedSkipRequest)
    {
        OnRequestReadyToPhoto += onLoadComplete;
        SkipRequest += onNeedSkipRequest;
        if (Visual)
        {
            OnRequestReadyToPhoto();
            return;
        }

        // The first component that still needs the portrait loads the model.
        bool isLoading = LoadDelegats.Exists(load => load(ModelNameForLoad, OnModelLoaded));
        if (!isLoading)
            SkipRequest();
    }

    public void OnModelLoaded(bool isNeedTryReloadModel, SceneObject modelObject)
    {
        if (modelObject)
        {
            Visual = modelObject;
            OnRequestReadyToPhoto?.Invoke();
            return;
        }
        SkipRequest?.Invoke();
        Fail(isNeedTryReloadModel);
    }

    public void StartStopWatchTimer() => _processingStopwatch.Restart();

    public void Complete()
    {
        _processingStopwatch.Stop(
            CacheLoadOwner != null
                ? "Photo request complete for: {0}. From file cache."
                : "Photo request complete for: {0}. Full load."
        );
        var ready = OnAvatarIsReady;
        OnAvatarIsReady = null;
        OnAvatarFailed = null;
        Faults.InvokeHandlers(ready, PhotoResult, "A handler of OnAvatarIsReady failed");
    }

    /// <summary>Ends the request without an event.</summary>
    public void Cancel()
    {
        OnAvatarIsReady = null;
        OnAvatarFailed = null;
        Canceled = true;
    }

    /// <summary>Reports a final failure, because the studio closes.</summary>
    public void AbortRequest() => Fail(isNeedTryReloadModel: false);

    /// <summary>Reports the failure, and ends the request.</summary>
    internal void Fail(bool isNeedTryReloadModel)
    {
        var failed = OnAvatarFailed;
        Cancel();
        Faults.InvokeHandlers(failed, isNeedTryReloadModel, "A handler of OnAvatarFailed failed");
    }
}

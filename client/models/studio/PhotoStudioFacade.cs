namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>
/// Renders portraits one by one, and caches them in memory and on disk. First call <see cref="TryGetAvatar"/>. If the
/// portrait is not in memory, call <see cref="GetAvatarFromlocalFilesCache"/> if <see cref="IsInFileCache"/>, otherwise
/// <see cref="GetAvatar"/>, which renders it.
/// </summary>
/// <remarks>
/// A portrait has two ids. The uid (<see cref="AvatarSourceData.ModelName"/>) identifies what it shows. The cache id is
/// the name of its file, which is replaced when the unit's appearance changes.
/// </remarks>
public sealed class PhotoStudioFacade(
    PhotoSourceMaker sourceMaker,
    PhotoPoser poser,
    PhotoLighter lighter,
    PhotoBackMaker backMaker,
    Photographer photographer,
    Cleaner cleaner,
    PhotoDatabase database,
    SpecialReactiveProperty<EnvironmentType> realmType,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    SpecialReactiveProperty<PhotoStudioFacade> holder
) : IInitializable, ILateTickable, IDisposable
{
    readonly Action<PhotoRequest, Action>[] _stages =
    [
        sourceMaker.MakePhotoSource,
        poser.SetUnitPose,
        lighter.SetLights,
        backMaker.SetBack,
        photographer.PhotoOnSprite,
        cleaner.Clean,
    ];

    readonly Dictionary<string, PhotoResult> _cache = [];
    readonly List<PhotoRequest> _queue = [];
    readonly Queue<PhotoRequest> _fileQueue = [];
    PhotoRequest _currentRequest;
    PhotoRequest _currentFileRequest;
    bool _isClosed;

    public void Initialize() => holder.Value = this;

    public bool TryGetAvatar(string modelName, out PhotoResult photoResult) =>
        _cache.TryGetValue(modelName, out photoResult);

    /// <param name="unitId">The uid of the portrait.</param>
    [Unused]
    public bool IsAvatarInCache(string unitId) => _cache.ContainsKey(unitId);

    public bool IsInFileCache(string unitId, string modelName) => AvatarFiles.IsStored(cacheId: unitId, uid: modelName);

    /// <summary>
    /// Returns the portrait from memory, joins an existing request for this portrait, or adds a new request.
    /// </summary>
    public void GetAvatar(
        AvatarSourceData avatarSourceData,
        LoadModelAction loadModelAction,
        Action<PhotoResult> onAvatarIsReady,
        Action<bool> onAvatarFailed
    )
    {
        string uid = avatarSourceData.ModelName; // Differs for each rarity and variant of the portrait.
        if (_isClosed)
        {
            onAvatarFailed?.Invoke(false); // Another request would not help.
        }
        else if (TryGetAvatar(uid, out var known))
        {
            onAvatarIsReady?.Invoke(known);
        }
        else
        {
            if (FindPending(uid) is not { } request)
            {
                request = CreateRequest(avatarSourceData);
                _queue.Add(request);
                request.Background = database.GetBackground(avatarSourceData.Rarity);
                request.PhotoSettings = database.GetPreset(avatarSourceData.PhotoPresetId);
            }
            request.SubscribeAvatarIsReady(onAvatarIsReady, onAvatarFailed, loadModelAction);
        }
    }

    /// <summary>
    /// Reads a portrait from its file. If the file is damaged, the request fails, and the caller can render the
    /// portrait again.
    /// </summary>
    public void GetAvatarFromlocalFilesCache(
        Component cacheLoadOwner,
        AvatarSourceData avatarSourceData,
        Action<PhotoResult> onAvatarIsReady,
        Action<bool> onAvatarFailed
    )
    {
        var request = CreateRequest(avatarSourceData);
        request.CacheLoadOwner = cacheLoadOwner;
        request.SubscribeAvatarIsReady(onAvatarIsReady, onAvatarFailed, loadModel: null);
        if (_isClosed)
            request.AbortRequest();
        else
            _fileQueue.Enqueue(request);
    }

    /// <summary>Renders a loaded model again. Replaces any request with the same uid.</summary>
    /// <param name="unitId">The uid of the portrait.</param>
    [Unused]
    public void ForcedRefreshAvatar(
        SceneObject unitVisual,
        string unitId,
        string modelName,
        Action<PhotoResult> onAvatarIsReady,
        Action<bool> onAvatarFailed
    )
    {
        var request = new PhotoRequest(unitId, animatorOverride: null, modelName, realmType)
        {
            Visual = unitVisual,
            PhotoSettings = database.GetPreset(roleId: null),
        };
        request.SubscribeAvatarIsReady(onAvatarIsReady, onAvatarFailed, loadModel: null);

        if (FindPending(unitId) is { } replaced)
        {
            request.PhotoResult.SpriteObject = replaced.PhotoResult.SpriteObject; // Belongs to the caller.
            replaced.Cancel();
            bool wasWaiting = _queue.Remove(replaced);
            if (!wasWaiting)
                _currentRequest = null; // A cancelled request never finishes.
        }

        _cache.Remove(unitId);
        _queue.Add(request);
    }

    public void ClearCache()
    {
        foreach (var result in _cache.Values)
            result.TextureObject?.Dispose();
        _cache.Clear();
    }

    public void LateTick()
    {
        if (_currentRequest == null && _queue is [var next, ..])
        {
            _queue.RemoveAt(0);
            ProcessRequest(next);
        }
        if (_currentFileRequest == null && _fileQueue.TryDequeue(out var stored))
            ProcessCacheRequest(stored);
    }

    public void Dispose()
    {
        _isClosed = true;
        ClearCache();

        // Stops the requests that are running. The others have not loaded anything yet, and their views close, too.
        _currentRequest?.AbortRequest();
        _currentFileRequest?.AbortRequest();
        _queue.Clear();
        _fileQueue.Clear();
    }

    PhotoRequest FindPending(string uid) =>
        _queue.Find(request => request.Uid == uid) ?? (_currentRequest?.Uid == uid ? _currentRequest : null);

    PhotoRequest CreateRequest(AvatarSourceData source) =>
        new(
            source.ModelName,
            source.AnimatorOverride,
            source.GetModelForLoading(modelSettings.Value, clientConfigs.Value),
            realmType
        )
        {
            PNGFileName = source.CacheId,
        };

    void ProcessRequest(PhotoRequest request)
    {
        _currentRequest = request;
        request.StartStopWatchTimer();
        if (!CompleteFromMemory(request))
            request.StartLoadModel(() => RunStage(request, 0), () => FinishProcessing(request));
    }

    void RunStage(PhotoRequest request, int stage)
    {
        if (request.Canceled)
        {
            request.PhotoResult.TextureObject?.Dispose();
            return;
        }
        if (stage == _stages.Length)
            Complete(request);
        else if (request.Visual || request.PhotoResult.TextureObject != null) // After the photo, no model is needed.
            _stages[stage](request, () => RunStage(request, stage + 1));
        else
            FailRequest(request); // The model was destroyed. Another component may provide its own.
    }

    void ProcessCacheRequest(PhotoRequest request)
    {
        _currentFileRequest = request;
        request.StartStopWatchTimer();
        if (!CompleteFromMemory(request))
            AvatarFiles.ReadPortrait(request.PNGFileName, picture => OnFileRead(request, picture));
    }

    void OnFileRead(PhotoRequest request, Sprite picture)
    {
        if (request.Canceled) // The studio has closed.
        {
            picture?.Dispose();
            return;
        }
        request.PhotoResult.TextureObject = picture;
        if (picture != null)
        {
            Complete(request);
        }
        else
        {
            AvatarFiles.RemoveEntry(request.PNGFileName);
            FailRequest(request);
        }
    }

    bool CompleteFromMemory(PhotoRequest request)
    {
        if (!TryGetAvatar(request.Uid, out var known))
            return false;
        request.PhotoResult = known;
        Complete(request);
        return true;
    }

    void Complete(PhotoRequest request)
    {
        _cache[request.Uid] = request.PhotoResult;
        FinishProcessing(request);
        request.Complete();
    }

    void FailRequest(PhotoRequest request)
    {
        FinishProcessing(request);
        request.Fail(isNeedTryReloadModel: true);
    }

    void FinishProcessing(PhotoRequest request)
    {
        if (_currentRequest == request)
            _currentRequest = null;
        if (_currentFileRequest == request)
            _currentFileRequest = null;
    }
}

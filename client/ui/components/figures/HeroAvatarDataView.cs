/*
 * Gets a portrait for each bound source and fades it in. SetOutput waits for the photo studio if
 * it is not there yet, stores the source and calls RequestPhoto, which tries the studio's cache,
 * then its file cache, then a new rendering for which StartLoadModel supplies the model. The
 * answer comes back through OnAvatarReady or OnAvatarFailed. The current source is shared with the
 * model provider, so it must be set before a photo is requested.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.Tools;
using Korvo.UnitAvatarMaking;

/// <summary>
/// Shows the portrait of an <see cref="AvatarSourceData"/>. If the portrait is not cached, this view loads the model,
/// and the photo studio renders it.
/// </summary>
public sealed class HeroAvatarDataView : AbstractDataView
{
    const float FadeSeconds = 0.25f;

    /// <summary>The image that shows the portrait.</summary>
    [Authored, Optional]
    RawImage _rawImg;

    /// <summary>Images that only fade in together with the portrait.</summary>
    [Unused, Optional]
    Image _img,
        _additionalImage;

    SpecialReactiveProperty<PhotoStudioFacade> _photoStudioProperty;
    PortraitModelProvider _sharedModel;
    RealmStopwatch _fullAvatarStopwatch;
    RealmStopwatch _loadModelStopwatch;

    AvatarSourceData _currentAvatarSourceData;
    Timer _alphaTimer;
    IDisposable _waitForStudio;

    [Inject]
    public void Construct(
        SpecialReactiveProperty<PhotoStudioFacade> photoStudioFacade,
        ModelLoader modelLoader,
        SpecialReactiveProperty<EnvironmentType> realmType,
        SpecialReactiveProperty<ModelSettings> modelSettings,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _photoStudioProperty = photoStudioFacade;
        // The provider gets a delegate instead of a value, because the source changes with each
        // binding.
        _sharedModel = new(modelLoader, modelSettings, clientConfigs, () => _currentAvatarSourceData);
        _fullAvatarStopwatch = new(realmType);
        _loadModelStopwatch = new(realmType);
    }

    IEnumerable<Graphic> Images => new Graphic[] { _rawImg, _img, _additionalImage }.Where(picture => picture);

    /// <summary>Hides the images before the base call, because that may already show a cached portrait.</summary>
    protected override void Created()
    {
        Hide();
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _alphaTimer?.Dispose();
        _waitForStudio?.Dispose();
        ClearSource();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not AvatarSourceData source)
            return;

        // Drops the wait of an earlier source, which would otherwise replace this one when the
        // studio arrives.
        _waitForStudio?.Dispose();
        _waitForStudio = null;
        if (!_photoStudioProperty.HasValue)
        {
            _waitForStudio = _photoStudioProperty.OnlySubscribe(_ => SetOutput(source));
        }
        else if (source.ModelName != _currentAvatarSourceData?.ModelName)
        {
            // Sources are compared by model name alone, so one that differs only in other data
            // does not cause a new request.
            _currentAvatarSourceData = source;
            RequestPhoto();
        }
    }

    void RequestPhoto()
    {
        var studio = _photoStudioProperty.Value;
        var source = _currentAvatarSourceData;
        // A cached photo skips Hide, so a portrait that is already visible changes its texture
        // without blinking.
        if (studio.TryGetAvatar(source.ModelName, out var cachedPhoto))
        {
            OnAvatarReady(cachedPhoto);
            return;
        }

        Hide();
        _fullAvatarStopwatch.Restart();
        if (studio.IsInFileCache(source.CacheId, source.ModelName))
            studio.GetAvatarFromlocalFilesCache(this, source, OnAvatarReady, OnAvatarFailed);
        else
            studio.GetAvatar(source, StartLoadModel, OnAvatarReady, OnAvatarFailed);
    }

    /// <summary>
    /// Wraps the provider's loading to time it; the result and the callback's arguments pass
    /// through unchanged. The stopwatch only reports if there is a model.
    /// </summary>
    bool StartLoadModel(string modelName, Action<bool, SceneObject> onModelLoaded)
    {
        _loadModelStopwatch.Restart();
        return _sharedModel.StartLoadModel(
            modelName,
            (isNeedTryReloadModel, model) =>
            {
                if (model)
                    _loadModelStopwatch.Stop("Model for avatar loaded for: {0}");
                onModelLoaded(isNeedTryReloadModel, model);
            }
        );
    }

    void OnAvatarReady(PhotoResult result)
    {
        // The view may have been given another hero while this photo was being made. A late photo
        // must not replace the newer hero's portrait.
        bool isStillWanted = result.ModelName == _sharedModel.ModelForLoading;
        if (isStillWanted)
        {
            _rawImg?.Texture = result.TextureObject;
            FadeIn();
            _sharedModel.Release();
        }
        _fullAvatarStopwatch.Stop("Full avatar creation time {0}");
    }

    void OnAvatarFailed(bool isNeedTryReloadModel)
    {
        // A retry runs the whole request again, including both cache lookups.
        if (isNeedTryReloadModel && _currentAvatarSourceData != null)
            RequestPhoto();
        else
            ClearSource();
    }

    /// <summary>Clears the source, so that binding it again requests the portrait again.</summary>
    void ClearSource()
    {
        _currentAvatarSourceData = null;
        _sharedModel.Release();
    }

    void Hide()
    {
        // A fade that is still running would make the images visible again.
        _alphaTimer?.Dispose();
        foreach (var picture in Images)
            picture.RenderAlpha = 0;
    }

    void FadeIn()
    {
        _alphaTimer?.Dispose();
        // ToArray fixes the starting alphas. A lazy query would read them again on each tick, and
        // the fade would no longer be linear. From 0.4, the alpha is 0.7 at half time.
        var fades = Images.Select(picture => (Picture: picture, Start: picture.RenderAlpha)).ToArray();
        _alphaTimer = Timer.StartTimer(
            FadeSeconds,
            passed =>
            {
                foreach (var (picture, start) in fades)
                    picture.RenderAlpha = float.Lerp(start, 1, Math.Clamp(passed, 0, 1));
            }
        );
    }
}

namespace Korvo.Game.Controllers;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.GOHelpers;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Settings;
using Korvo.Tools;

/// <summary>
/// Darkens the town around a selected building. A dark plane in front of the camera fades in, and the building is moved
/// to a layer that is drawn in front of it.
/// </summary>
public sealed class StencilFaderController(CameraDirector cameraDirector, VideoProductionMode videoProductionMode)
    : IStencilFaderController,
        IInitializable,
        IDisposable
{
    const string FADER_PREFAB_KEY = "StencilFaderObject";
    const string SelectedLayer = "SelectedBuilding";
    const string DefaultLayer = "Default";
    const float FadeTime = 0.25f;

    /// <summary>
    /// Called with the new layer of an object that was selected, or that is no longer selected. If the selection moves
    /// to another object, only called for the new one.
    /// </summary>
    public Action<int> OnLayerChanged;

    readonly Color _transparentColor = new(0, 0, 0, 0);
    readonly Color _visibleColor = new(0, 0, 0, 0.75f);
    ResourceTask<SceneObject> _faderLoadOperation;
    SceneObject _faderObject;
    SceneObject _selectedObject;
    Material _faderMaterial;
    Timer _animationTimer;

    // The state of the dark plane is stored here, because the plane may be loaded only after the first request to show
    // it.
    Color _color;

    /// <summary>Unlike <see cref="IsFaderActive"/>, also true while the fader is fading out.</summary>
    bool _isPlaneVisible;

    /// <summary>Whether the fader is visible or fading in.</summary>
    public bool IsFaderActive { get; private set; }

    public void Initialize()
    {
        cameraDirector.UsedCamera.FrontMask = LayerNames.GetMask(SelectedLayer);
        _faderLoadOperation = ResourceManager.Instance.Instantiate(
            FADER_PREFAB_KEY,
            new(parent: cameraDirector.UsedCamera.Transform)
        );
        _faderLoadOperation.OnLoadComplete += FaderLoaded;
    }

    public void Dispose()
    {
        _animationTimer?.Stop(completeTimer: false);
        SetDimmed(false);
        _faderLoadOperation?.Release();
    }

    void FaderLoaded(ResourceTask<SceneObject> task)
    {
        _faderObject = task.Handle.Result;
        if (!_faderObject)
            return;

        _faderMaterial = _faderObject.GetComponentInChildren<MeshRenderer>().Material;
        _faderMaterial.Shader = Shader.Unlit;
        UpdatePlane();
    }

    public void ShowFader(SceneObject objectToSelect)
    {
        if (videoProductionMode.IsVideoProdMode || !objectToSelect)
            return;

        if (_selectedObject)
            ApplyLayer(_selectedObject, DefaultLayer);
        _selectedObject = objectToSelect;
        IsFaderActive = true;
        _isPlaneVisible = true;
        ApplyLayer(objectToSelect, SelectedLayer);
        UpdatePlane();
        FadeTo(_visibleColor, () => SetDimmed(true));
        OnLayerChanged?.Invoke(LayerNames.GetLayer(SelectedLayer));
    }

    public void HideFader()
    {
        if (videoProductionMode.IsVideoProdMode)
            return;

        IsFaderActive = false;
        FadeTo(_transparentColor, RestoreObjectLayer);
    }

    void FadeTo(Color end, Action onEnd)
    {
        _animationTimer?.Stop(completeTimer: false);
        SetDimmed(false); // The town must be drawn in every frame of the fade.

        var start = _color;
        _animationTimer = Timer.StartTimer(
            FadeTime,
            progress =>
            {
                _color = Color.Lerp(start, end, Math.Clamp(progress, 0, 1));
                UpdatePlane();
            },
            () =>
            {
                _animationTimer = null;
                onEnd();
            }
        );
    }

    /// <summary>While the town is dimmed, the camera only updates what is in front of the dark plane.</summary>
    void SetDimmed(bool isDimmed)
    {
        if (_faderObject) // It is attached to the camera, so the camera also exists.
            cameraDirector.UsedCamera.IsDimmed = isDimmed;
    }

    void UpdatePlane()
    {
        if (!_faderObject)
            return;
        _faderMaterial.SetColor("_BaseColor", _color);
        _faderObject.SetActive(_isPlaneVisible);
    }

    void RestoreObjectLayer()
    {
        if (_selectedObject)
        {
            // All parts of a building are on this layer, unless it is selected.
            _selectedObject.SetLayerRecursively(LayerNames.GetLayer(DefaultLayer));
            OnLayerChanged?.Invoke(LayerNames.GetLayer(DefaultLayer));
            _selectedObject.GetComponent<StencilFaderData>()?.InvokeApplyEvent(isNeedApply: false);
        }
        _selectedObject = null;
        _isPlaneVisible = false;
        UpdatePlane();
    }

    static void ApplyLayer(SceneObject target, string layerName)
    {
        int layer = LayerNames.GetLayer(layerName);
        if (target.GetComponent<StencilFaderData>() is not { } data)
        {
            target.SetLayerRecursively(layer);
            return;
        }

        foreach (var part in data.TargetTransforms)
        {
            if (!part)
                VantorLog.LogError(
                    LogCategory.RESOURCE_SYSTEM,
                    $"StencilFaderController {target.Name}. TargetTransforms has null item"
                );
            else if (data.IsUpdateRecursively)
                part.Object.SetLayerRecursively(layer);
            else
                part.Object.Layer = layer;
        }
        data.InvokeApplyEvent(isNeedApply: layerName == SelectedLayer);
    }
}

/*
 * Keeps two effects at most in motion: the current one and one that fades out. As long as the
 * current effect plays, each frame advances it; otherwise a new one is drawn, which also starts
 * the very first. ChangeEffect hands a still visible effect over to the fading slot, where Frame
 * updates it until it is hidden. Layer changes go to all effects, whether they are shown or not.
 */
namespace Korvo.Game.CityScene.VFX;

using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.Controllers;
using Korvo.Presentation;

/// <summary>Plays random weather effects over the city. The last one fades out while the next one starts.</summary>
public sealed class CityWeatherBehaviour : Component
{
    const int MaxDraws = 10;

    WeatherFXData _currentFx;
    WeatherFXData _hideFx;
    CameraDirector _cameraDirector;
    CityPivotsData _cityPivotsData;
    StencilFaderController _stencilFaderController;

    public List<WeatherFXData> FxData { get; } = [];

    [Inject]
    void Construct(
        CameraDirector cameraDirector,
        CityPivotsData cityPivotsData,
        StencilFaderController stencilFaderController,
        CityController cityController
    )
    {
        _cameraDirector = cameraDirector;
        _cityPivotsData = cityPivotsData;
        _stencilFaderController = stencilFaderController;
        stencilFaderController.OnLayerChanged += OnLayerChanged;
        // The position in the config becomes the id by which GetNextFx recognises the last effect.
        // Without a config, the list stays empty and nothing is ever drawn from it.
        FxData.AddRange(
            (cityController.GetWeatherConfig() ?? []).Select((config, id) => new WeatherFXData(id, config))
        );
    }

    protected override void LetGo()
    {
        if (_stencilFaderController != null)
            _stencilFaderController.OnLayerChanged -= OnLayerChanged;
        FxData.ForEach(fx => fx.Dispose());
    }

    void OnLayerChanged(int layerId) => FxData.ForEach(fx => fx.ChangeLayer(layerId));

    public bool IsFxPlaying() => _currentFx?.IsPlaying() ?? false;

    bool Ready() => _cameraDirector && _cityPivotsData;

    protected override void Frame()
    {
        if (!Ready())
            return;
        if (IsFxPlaying())
            _currentFx.UpdatePlayFx(Clock.Delta);
        else
            ChangeEffect(GetNextFx(_currentFx));

        if (_hideFx == null)
            return;
        if (_hideFx.IsHideComplete())
            _hideFx = null;
        else
            _hideFx.UpdatePlayFx(Clock.Delta);
    }

    void ChangeEffect(WeatherFXData next)
    {
        // Without a current effect, the comparison gives null == false, which is false, so nothing
        // is handed over.
        bool isCurrentVisible = _currentFx?.IsHideComplete() == false;
        if (isCurrentVisible)
        {
            if (next is { IsNeedForceHidePreviousFX: true })
            {
                _currentFx.ForceHide();
            }
            else if (_hideFx != _currentFx)
            {
                _hideFx?.ForceHide(); // Only one effect can fade out at a time.
                _hideFx = _currentFx;
            }
        }
        // The old effect then stays in _currentFx even while it fades out, so the next draw still
        // knows which one not to repeat.
        if (next == null)
            return;

        if (_hideFx == next)
            _hideFx = null; // Otherwise, the effect would be updated twice per frame.
        _currentFx = next;
        next.ShowFx(_cityPivotsData.Transform, _cameraDirector.UsedCamera.Transform);
    }

    /// <summary>
    /// Draws a random effect by weight. Never draws the last effect again, unless it is the only one.
    /// </summary>
    /// <returns>Null if the last effect was drawn in all attempts.</returns>
    public WeatherFXData GetNextFx(WeatherFXData lastFx)
    {
        if (FxData.Count < 2)
            return FxData.FirstOrDefault();
        float totalWeight = FxData.Sum(fx => fx.Weight);
        if (totalWeight == 0)
            return null;

        // The limit keeps a dominant weight from holding up the frame. With weights 9 and 1, ten
        // draws in a row hit the heavy effect in about 35% of cases; Frame then tries again next
        // time.
        for (int i = 0; i < MaxDraws; i++)
        {
            var drawn = FindEffect(GameRandom.Range(0, totalWeight));
            if (drawn != null && drawn.Id != lastFx?.Id)
                return drawn;
        }
        return null;
    }

    /// <summary>
    /// Adds up the weights until they reach the drawn value. With weights 2, 3 and 5, a draw of 4
    /// passes the sum 2 and stops at 5, so it selects the second effect.
    /// </summary>
    WeatherFXData FindEffect(float weight)
    {
        float sum = 0;
        foreach (var fx in FxData)
        {
            sum += fx.Weight;
            if (sum >= weight)
                return fx;
        }
        return null;
    }
}

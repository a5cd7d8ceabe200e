namespace Korvo.Game.CityScene.VFX;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A weather effect with its remaining time. Its particles are loaded at the first use.</summary>
public sealed class WeatherFXData(int id, CityWeatherConfig cityWeatherConfig) : IDisposable
{
    readonly List<ResourceTask<SceneObject>> _loadingOperations = [];
    readonly List<ParticleSystem> _usedParticles = [];

    /// <summary>The remaining seconds until the next effect starts.</summary>
    float _playTime;

    /// <summary>The remaining seconds after that, in which this effect is still visible.</summary>
    float _hideTime;
    bool _isLoadingStarted;
    bool _isParticlesVisible;
    bool _isDisposed;
    int _currentLayerId;

    public int Id => id;
    public float Weight => cityWeatherConfig.Weight;
    public bool IsNeedForceHidePreviousFX => cityWeatherConfig.ForceHidePreviousFx;
    public bool IsVisible => _isParticlesVisible;

    public bool IsPlaying() => _playTime > 0;

    public bool IsHideComplete() => _hideTime <= 0;

    public void ShowFx(Transform mainParent, Transform cameraParent)
    {
        UpdateVisibility(isVisible: true);
        if (!_isLoadingStarted)
            LoadFx(mainParent, cameraParent);
        _playTime = GameRandom.Range(cityWeatherConfig.DurationTimeMin, cityWeatherConfig.DurationTimeMax);
        _hideTime = cityWeatherConfig.HideTime;
    }

    public void UpdatePlayFx(float deltaTime)
    {
        _playTime -= deltaTime;
        if (_playTime > 0)
            return;

        // The next effect has started, but this one stays for a while.
        _hideTime -= deltaTime;
        if (_hideTime <= 0 && _isParticlesVisible)
            HideFx();
    }

    /// <summary>Skips the time in which the effect would still be visible. Its play time must be over.</summary>
    public void ForceHide()
    {
        _hideTime = 0;
        HideFx();
    }

    public void HideFx() => UpdateVisibility(isVisible: false);

    public void ChangeLayer(int layerId)
    {
        _currentLayerId = layerId;
        foreach (var particles in _usedParticles)
            if (particles)
                particles.Object.Layer = layerId;
    }

    public void Dispose()
    {
        _isDisposed = true;
        _loadingOperations.ForEach(task => task.Release());
    }

    void UpdateVisibility(bool isVisible)
    {
        _isParticlesVisible = isVisible;
        foreach (var particles in _usedParticles)
            if (particles)
                particles.Emits = isVisible;
    }

    void LoadFx(Transform mainParent, Transform cameraParent)
    {
        _isLoadingStarted = true;
        foreach (var spawn in cityWeatherConfig.FxSpawnData)
        {
            var task = ResourceManager.Instance.Instantiate(
                spawn.FxAsset,
                new(spawn.SpawnToCamera ? cameraParent : mainParent)
            );
            _loadingOperations.Add(task);
            task.OnLoadComplete += Loaded;
        }
    }

    void Loaded(ResourceTask<SceneObject> task)
    {
        if (_isDisposed || !task.Handle.Result)
            return;
        _usedParticles.AddRange(task.Handle.Result.GetComponentsInChildren<ParticleSystem>());
        ChangeLayer(_currentLayerId);
        UpdateVisibility(_isParticlesVisible);
    }
}

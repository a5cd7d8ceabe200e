namespace Korvo.Game.CityScene.VFX;

using Korvo.Engine;

/// <summary>The light of a weather effect. It fades in and out together with the effect's particles.</summary>
public sealed class WeatherLight : Component
{
    /// <summary>
    /// The number of steps in which the light changes. A single step is too small to be noticed. While a window covers
    /// the city, the city is only rendered again after each step.
    /// </summary>
    const int Steps = 48;

    [Authored]
    Lighting _mood = Lighting.Dusk;

    /// <summary>The seconds until the light has its full effect.</summary>
    [Authored]
    float _seconds = 10;

    ParticleSystem _particles;
    SceneLight _light;
    float _share;
    int _step;

    protected override void Created()
    {
        _particles = Object.GetComponentInChildren<ParticleSystem>();
        _light = SceneObject.FindActiveComponents<SceneLight>().FirstOrDefault();
    }

    protected override void Destroyed() => _light.OrNull()?.SetBlend(this, _mood, 0);

    protected override void Frame()
    {
        float change = Clock.Delta / _seconds;
        _share = Math.Clamp(_share + (_particles.Emits ? change : -change), 0, 1);

        // The light changes in steps, because the city may have to be rendered again for each change.
        int step = (int)(_share * Steps);
        if (step == _step || !_light)
            return;
        _step = step;
        _light.SetBlend(this, _mood, (float)step / Steps);
    }
}

namespace Korvo.Game.CityScene.VFX;

using Korvo.Engine;

/// <summary>
/// The light that a weather brings. It comes slowly when that weather's particles begin to fall, and goes with them.
/// </summary>
public sealed class WeatherLight : Component
{
    /// <summary>
    /// The light changes in steps that nobody sees: a town that rests behind a window is drawn anew with each.
    /// </summary>
    const int Steps = 48;

    [Authored]
    Mood _mood = Mood.Dusk;

    /// <summary>Until all of it is there.</summary>
    [Authored]
    float _seconds = 10;

    ParticleSystem _particles;
    SceneLight _light;
    float _share;
    int _step;

    protected override void Created()
    {
        _particles = Object.GetDownFirst<ParticleSystem>();
        _light = SceneObject.FindAll<SceneLight>().FirstOrDefault();
    }

    protected override void Destroyed() => _light.OrNull()?.Veil(this, _mood, 0);

    protected override void Frame()
    {
        float way = Clock.Delta / _seconds;
        _share = Math.Clamp(_share + (_particles.Emits ? way : -way), 0, 1);
        int step = (int)(_share * Steps);
        if (step == _step || !_light)
            return;
        _step = step;
        _light.Veil(this, _mood, (float)step / Steps);
    }
}

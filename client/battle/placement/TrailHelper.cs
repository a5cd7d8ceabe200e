namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Switches the trails of a model on and off, by name, when its clips say so.</summary>
public sealed class TrailHelper : Component
{
    public SceneObject[] Effects = [];

    public void StartEffectSignal(string eventName)
    {
        foreach (var particles in Named(eventName)) particles.Play();
    }

    public void EndEffectSignal(string eventName)
    {
        foreach (var particles in Named(eventName)) particles.Stop();
    }

    IEnumerable<ParticleSystem> Named(string name) => Effects.Where(effect => effect.Name == name).SelectMany(effect => effect.GetDown<ParticleSystem>());
}

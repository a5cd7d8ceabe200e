namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>
/// Switches the trails of a figure on and off, by name, when its clips say so: what a blade leaves in the air.
/// </summary>
public sealed class TrailHelper : Component
{
    /// <summary>
    /// The trails to switch. Where none are named, the trails of whatever the figure holds at that moment.
    /// </summary>
    [Optional]
    public SceneObject[] Effects = [];

    public void StartEffectSignal(string eventName)
    {
        foreach (var particles in Named(eventName))
            particles.Play();
    }

    public void EndEffectSignal(string eventName)
    {
        foreach (var particles in Named(eventName))
            particles.Stop();
    }

    IEnumerable<ParticleSystem> Named(string name) =>
        Effects.Length > 0
            ? Effects.Where(effect => effect.Name == name).SelectMany(effect => effect.GetDown<ParticleSystem>())
            : Object.GetDown<ParticleSystem>(inactive: false).Where(particles => particles.Name == name);
}

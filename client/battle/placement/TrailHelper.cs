namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>
/// Turns the trails of a model on and off by name, such as the trail of a blade. Events of the model's clips call it.
/// </summary>
public sealed class TrailHelper : Component
{
    /// <summary>
    /// The trails to turn on and off. If it is empty, all active particle systems below this object are searched, such
    /// as those of the weapon in hand.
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

namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>
/// Starts and stops the trails of a model by name, such as the trail of a blade. Called by events in animation clips.
/// </summary>
public sealed class TrailHelper : Component
{
    /// <summary>
    /// The trails to start and stop. If empty, all active particle systems below this object are searched, for example
    /// those of the weapon in hand.
    /// </summary>
    [Optional]
    public SceneObject[] Effects = [];

    public void StartEffectSignal(string eventName)
    {
        foreach (var particles in FindTrails(eventName))
            particles.Play();
    }

    public void EndEffectSignal(string eventName)
    {
        foreach (var particles in FindTrails(eventName))
            particles.Stop();
    }

    IEnumerable<ParticleSystem> FindTrails(string name) =>
        Effects.Length > 0
            ? Effects
                .Where(effect => effect.Name == name)
                .SelectMany(effect => effect.GetComponentsInChildren<ParticleSystem>())
            : Object
                .GetComponentsInChildren<ParticleSystem>(includeInactive: false)
                .Where(particles => particles.Name == name);
}

namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>Plays the particles below its object from the beginning, each time the object is activated.</summary>
public sealed class PlaysWhenShown : Component
{
    protected override void OnEnabled()
    {
        foreach (var particles in Object.GetComponentsInChildren<ParticleSystem>())
        {
            particles.Stop(clear: true, withChildren: false);
            particles.Play(withChildren: false);
        }
    }
}

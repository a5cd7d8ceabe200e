namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>Plays the particles below it anew, each time it is switched on.</summary>
public sealed class PlaysWhenShown : Component
{
    protected override void OnEnabled()
    {
        foreach (var particles in Object.GetDown<ParticleSystem>())
        {
            particles.Stop(clear: true, withChildren: false);
            particles.Play(withChildren: false);
        }
    }
}

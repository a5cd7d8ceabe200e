namespace Korvo.Game.PostProcess;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Reports the post-processing volume of its scene, so that the player's setting is applied to it.</summary>
public sealed class PostProcessData : Component
{
    [Authored]
    PostProcessVolume _volume;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Created() => _gameMessenger.RaiseEvent(new PostProcessDataInitSignal(this));

    public void SetEnabledStatus(bool isEnabled) => _volume.Enabled = isEnabled;
}

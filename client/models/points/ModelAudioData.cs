namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Says what a blow on this part sounds like.</summary>
public sealed class ModelAudioData : Component
{
    [Authored]
    public ArmorAudioType AudioSoundType;
}

namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Engine;

/// <summary>The type of sound when this part is hit.</summary>
public sealed class ModelAudioData : Component
{
    [Authored]
    public ArmorAudioType AudioSoundType;
}

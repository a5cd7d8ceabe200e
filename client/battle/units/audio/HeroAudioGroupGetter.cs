namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// Remembers what a blow on a body sounds like. It ends with its fighter: the next one in this body wears something
/// else.
/// </summary>
public sealed class HeroAudioGroupGetter : Component, IDisposable
{
    ArmorAudioTypeGetter _getter;

    public ArmorAudioType AudioType => (_getter ??= IsAlive ? new(Transform) : null)?.AudioType ?? ArmorAudioType.Flesh;

    public void Dispose() => Destroy();
}

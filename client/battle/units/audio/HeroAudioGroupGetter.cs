namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// Remembers the sound of a blow on a unit. It is destroyed with the unit, because the next one in this body wears
/// something else.
/// </summary>
public sealed class HeroAudioGroupGetter : Component, IDisposable
{
    ArmorAudioTypeGetter _getter;

    public ArmorAudioType AudioType => (_getter ??= IsAlive ? new(Transform) : null)?.AudioType ?? ArmorAudioType.Flesh;

    public void Dispose() => Destroy();
}

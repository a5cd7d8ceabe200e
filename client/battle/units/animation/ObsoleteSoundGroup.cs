namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>
/// Plays nothing. Where it would have, it tells the author of the state that <see cref="AnimatorSoundEvent"/> has taken
/// its place.
/// </summary>
public abstract class ObsoleteSoundGroup(string complaint) : StateBehaviour
{
    /// <summary>From 0 to 1 of the clip.</summary>
    float _whenToStartSound;

    string _groupName = "";
    bool _soundPlayed;

    public override void OnEnter(Animator animator) => _soundPlayed = false;

    public override void OnFrame(Animator animator)
    {
        if (_soundPlayed || animator.NormalizedTime % 1 <= _whenToStartSound)
            return;
        _soundPlayed = true;
        Faults.Report(new NotSupportedException(complaint));
    }
}

[Obsolete("Use AnimatorSoundEvent.")]
public sealed class AnimatorPlayArmorDependGroup() : ObsoleteSoundGroup("AnimatorPlayArmorDependGroup Obsolete");

[Obsolete("Use AnimatorSoundEvent.")]
public sealed class AnimatorPlayEnemyArmorDependGroup()
    : ObsoleteSoundGroup("AnimatorPlayEnemyArmorDependGroup Obsolete");

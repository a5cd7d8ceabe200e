namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>
/// Plays nothing any more. When its sound would begin, it reports that <see cref="AnimatorSoundEvent"/> has replaced
/// it.
/// </summary>
public abstract class ObsoleteSoundGroup(string complaint) : StateBehaviour
{
    /// <summary>When the sound would begin, from 0 to 1 of the clip.</summary>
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

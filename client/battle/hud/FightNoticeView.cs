namespace Korvo.Battle.UI;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;

/// <summary>
/// Shows notices about the length of a fight, such as weaker healing, and counts down its last seconds.
/// </summary>
public sealed class FightNoticeView : Component
{
    [Authored("text")]
    Label _text;

    [Authored("seconds")]
    Label _seconds;

    [Authored("clock")]
    SceneObject _clock;

    [Authored("shown")]
    SceneObject _shown;
    RemoteBattleModel _battleModel;

    [Inject]
    void Construct(RemoteBattleModel battleModel) => _battleModel = battleModel;

    protected override void Created() => _battleModel.Notice.Subscribe(Show).AddTo(Object);

    void Show(FightNotice notice)
    {
        _shown.SetActive(notice != null);
        if (notice == null)
            return;
        _text.Text = notice.Key.Translate();
        _clock.SetActive(notice.SecondsLeft != null);
        _seconds.Text = $"{notice.SecondsLeft}";
    }
}

namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.Labyrinth;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks for confirmation before the squad enters the labyrinth, which then starts to load.</summary>
public sealed class EnterLabyrinthScreenView : ConfirmPopupView
{
    LabyrinthController _labyrinth;

    [Inject]
    void Construct(LabyrinthController labyrinth) => _labyrinth = labyrinth;

    protected override string ConfirmMessage => LABYRINTH_ENTER_CONFIRM;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _labyrinth.OnLabyrinthUpdated += LabyrinthUpdated;
        RunWhenHidden(() => _labyrinth.OnLabyrinthUpdated -= LabyrinthUpdated);
    }

    /// <summary>Closes the popup if the labyrinth has closed meanwhile.</summary>
    void LabyrinthUpdated(LabyrinthData data)
    {
        if (!_labyrinth.IsLabyrinthExist || _labyrinth.LabyrinthEntity.IsLabyrinthEnded)
            GameEventMessage.SendBack(Object);
    }

    public void StartLabyrinth() => OnConfirmButtonClick();
}

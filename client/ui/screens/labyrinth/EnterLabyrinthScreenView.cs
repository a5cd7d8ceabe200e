namespace Korvo.UI.Window;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks whether the squad is to enter the labyrinth as it is. The run begins behind the loading screen.</summary>
public sealed class EnterLabyrinthScreenView : ConfirmPopupView
{
    protected override string ConfirmMessage => LABYRINTH_ENTER_CONFIRM;

    public void StartLabyrinth() => OnConfirmButtonClick();
}

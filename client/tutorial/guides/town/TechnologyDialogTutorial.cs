namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>The dialogue in which the teacher explains research.</summary>
public sealed class TechnologyDialogTutorial : BaseCityDialogTutorial
{
    protected override DialogDTO _dialogDto =>
        Dialog(
            ("char_roland", "dialog_city_1_12_1"),
            ("char_teacher_city_2", "dialog_city_1_12_2"),
            ("char_teacher_city_2", "dialog_city_1_12_3")
        );
}

namespace Korvo.Game.DTO;

/// <summary>A dialogue that belongs to a quest or a mission.</summary>
public sealed class DialogDTO
{
    public string Id;
    public List<DialogPhraseDTO> Phrases;
    public DialogTrigger Trigger;
    public bool IsSaveDisabledForThisDialog;
    public string BackgroundId;
    public bool IsNeedFadeOut;
    public bool IsNeedFadeIn;
}

/// <summary>When a dialogue starts.</summary>
public enum DialogTrigger
{
    unknown = 0,
    on_start = 1,
    on_finish = 2,
    on_location_enter = 3,
    on_location_exit = 4,
    on_2d_round_start = 5,
    on_3d_round_start = 6,
}

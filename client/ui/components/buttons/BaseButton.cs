namespace Korvo.UI;

/// <summary>One line of a context menu, such as the one of a friend or a chat message.</summary>
public class BaseButton(string name, Action onClick)
{
    /// <summary>The key of its text.</summary>
    public string Name = name;
    public Action OnClick = onClick;

    /// <summary>Lets a list element be bound to the whole button.</summary>
    public BaseButton Self => this;
}

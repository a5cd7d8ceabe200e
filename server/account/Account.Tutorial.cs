namespace Korvo.LocalServer;

public sealed partial class Account
{
    public Schooling Schooling => Get<Schooling>();

    /// <summary>
    /// The heroes that the client is told of. The tutorial's heroes hide the real ones for whom they stand in.
    /// </summary>
    public List<PlayerUnitDto> ShownHeroes =>
        Info.ReplacedTutorialUnits
            ? Heroes
            : Heroes.FindAll(hero =>
                !Server.Content.Rules.Tutorial.Heroes.Exists(substitute => substitute.StandsFor == hero.TemplateId)
            );
}

public sealed class Schooling
{
    /// <summary>Whether the player began with the tutorial. Only then is he also told of what opens after it.</summary>
    public bool HasBegun;
}

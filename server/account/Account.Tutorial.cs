namespace Korvo.LocalServer;

public sealed partial class Account
{
    public Schooling Schooling => Get<Schooling>();

    /// <summary>Until the tutorial's heroes have gone, those for whom they stand are not seen.</summary>
    public List<PlayerUnitDto> ShownHeroes =>
        Info.ReplacedTutorialUnits
            ? Heroes
            : Heroes.FindAll(hero =>
                !Server.Content.Rules.Tutorial.Heroes.Exists(standIn => standIn.StandsFor == hero.TemplateId)
            );
}

public sealed class Schooling
{
    /// <summary>He has begun with the tutorial, and is told of what opens later too.</summary>
    public bool HasBegun;
}

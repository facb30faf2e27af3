using Fernwick;

namespace Game.Tests;

/// What may still speak at an arrival, after what was said at this one and the last ones.
public sealed class WelcomeTests
{
    /// "level" and "loss" end one, and the player comes home, with "next" on the way to another one; "stays" is who was asked whether to leave.
    static Arrival After(string story)
    {
        var arrival = new Arrival { IsNewcomer = true };
        arrival.Begin(hasPresent: story.StartsWith("greeting"));
        foreach (var word in story.Split(' '))
        {
            if (word is "level" or "loss" or "next")
            {
                arrival.EndLevel(isLost: word == "loss");
                arrival.IsReturn = true;
                arrival.Begin(hasPresent: false, goesOn: word == "next");
            }
            else if (word == "taken") arrival.Begin(hasPresent: false);
            else if (word == "midnight") arrival.BeginDay();
            else if (word == "stays") arrival.IsLeftAlone = true;
            else if (word == "box") arrival.Note(hasInvited: false);
            else if (word is "prize" or "news")
            {
                arrival.HasSpoken = true;
                arrival.Note(hasInvited: word == "news");
            }
        }
        return arrival;
    }

    /// For most, for what has just opened, and for an offer that made room for the day's present.
    [Theory]
    [InlineData("", "Reminders Reminders Reminders")]
    [InlineData("greeting", "None None None")]
    [InlineData("greeting taken", "Prizes Prizes Prizes")]
    [InlineData("greeting taken level", "Reminders Reminders Reminders")]
    [InlineData("greeting level", "Reminders Reminders Reminders")]
    [InlineData("box", "Reminders Reminders Reminders")]
    [InlineData("box box", "Debts Debts Debts")]
    [InlineData("prize", "None None None")]
    [InlineData("prize level", "Reminders Reminders Reminders")]
    [InlineData("news", "None None None")]
    [InlineData("news level", "Prizes Invitations Prizes")]
    [InlineData("news level level", "Invitations Invitations Reminders")]
    [InlineData("news level level level level", "Reminders Reminders Reminders")]
    [InlineData("news level midnight", "Reminders Reminders Reminders")]
    [InlineData("loss", "Prizes Prizes Prizes")]
    [InlineData("loss midnight", "Prizes Prizes Prizes")]
    [InlineData("loss box", "Debts Debts Debts")]
    [InlineData("loss level", "Reminders Reminders Reminders")]
    [InlineData("stays", "Prizes Prizes Prizes")]
    [InlineData("next", "Debts Reminders Debts")]
    [InlineData("level level level level next", "Debts Reminders Debts")]
    [InlineData("news next", "Debts Invitations Debts")]
    [InlineData("next news", "None None None")]
    [InlineData("next level", "Reminders Reminders Reminders")]
    public void Prizes_come_at_once_and_whoever_invites_leaves_the_player_some_levels(string story, string welcome)
    {
        var arrival = After(story);
        Assert.Equal(welcome, $"{arrival.WelcomeFor()} {arrival.WelcomeFor(isOpening: true)} {arrival.WelcomeFor(hasMadeRoom: true)}");
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>One account on three computers, with whole games, for many days: open side by side or one after another, on a bad network or without one,
/// and killed at any moment.</summary>
public sealed class ManyDaysTests(CloudServers servers) : TwoComputers(servers)
{
    const int Days = 3, DeedsADay = 10;

    readonly CloudServers _servers = servers;

    /// <summary>A computer with its folder, its network, and the game while it runs.</summary>
    sealed class Computer(string folder, BadNetwork network) : IDisposable
    {
        public string Folder { get; private set; } = folder;
        public BadNetwork Network => network;
        public Visitor? Game { get; set; }

        public void Dispose()
        {
            End();
            network.Dispose();
        }

        public void End()
        {
            Game?.Dispose();
            Game = null;
        }

        /// <summary>Kills the game. The next one begins with what is on the disk at this moment.</summary>
        public void Kill(int number)
        {
            Folder = Visitor.CopySave(Folder, $"{Folder}_{number}");
            End();
        }
    }

    [ServerFact]
    public void Wins_and_purchases_on_three_computers_are_all_kept()
    {
        for (var story = 1; story <= Malice.Times(1); story++) Play(story);
    }

    void Play(int story)
    {
        var (random, address, told) = (new Random(story), _servers.Start(now: Clock.Now), new List<string>());
        Computer[] computers = [.. new[] { first, second, third }.Select((folder, i) =>
            new Computer(Directory.CreateDirectory($"{folder}/{story}").FullName, new(address, story + i)))];
        var (highest, paid) = (60, new List<string>());
        try
        {
            foreach (var computer in computers)
            {
                computer.Game = Start(computer.Folder, computer.Network.Address);
                BeginAt(computer.Game, highest);
                SignIn(computer.Game, $"lea{story}");
                if (!Visitor.Player.Contests.HasNickName())
                    Ask(computer.Game, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Lea" });
                Settle(computer.Game);
                computer.End();
            }
            for (var day = 0; day < Days; day++)
            {
                foreach (var computer in computers)
                {
                    computer.End();
                    (computer.Network.Trouble, computer.Network.Answer) = (10 * random.Next(3), random.Next(3) == 0 ? "" : null);
                }
                Clock.Now = Clock.Now.AddHours(random.Next(3, 60));
                _servers.Kill(address);
                _servers.Start(address, Clock.Now);
                told.Add($"day {day}: {string.Join(", ", computers.Select(static each =>
                    each.Network.Answer is null ? $"{each.Network.Trouble} %" : "away"))}");
                for (var deed = 0; deed < DeedsADay; deed++) Do(day * 100 + deed, random.Next(computers.Length));
            }
            foreach (var computer in computers)
            {
                (computer.Network.Trouble, computer.Network.Answer) = (0, null);
                Open(computer);
            }
            // Each computer may have news for the others, and the last messages may still be on their way.
            Patience.Until(() => HaveTheSame(computers), () =>
            {
                foreach (var computer in computers) Rest(computer.Game!);
            });
            foreach (var computer in computers)
            {
                computer.Game!.World.Enter();
                Assert.Equal((highest, highest), (Record.level, Stored.level));
                Assert.Equal(paid, Record.purchasedShopItemDataList!.ConvertAll(static purchase => purchase.transactionID!).Order());
                // The chest after some levels opens by itself on each computer, and is sent with the next win or purchase.
                var stored = Stored;
                if (stored.lastRewardedLevelMilestone == Record.lastRewardedLevelMilestone) Assert.Equal(stored.GetCoin(), Record.GetCoin());
                // Requests during a restart of the game are refused, and cost nothing.
                Assert.DoesNotContain(computer.Game.Errors, static error => !error.StartsWith("Protocol response error"));
            }
        }
        catch (Exception e)
        {
            throw new InvalidOperationException($"Story {story}:\n{string.Join('\n', told)}", e);
        }
        finally
        {
            foreach (var computer in computers) computer.Dispose();
            _servers.Kill(address);
        }

        void Do(int number, int place)
        {
            var computer = computers[place];
            var wish = random.Next(12);
            told.Add($"{place}: {wish}{(computer.Game is null ? ", opened" : "")}");
            Open(computer);
            var game = computer.Game!;
            switch (wish)
            {
                case < 4:
                    for (var i = random.Next(1, 4); i > 0; i--) game.SkipLevel();
                    highest = Math.Max(highest, Record.level);
                    game.ComeIn();
                    break;
                case 4:
                    var receipt = $"receipt {number:0000}";
                    Ask(game, ProtocolID.PurchaseShopItem,
                        new Protocol_PurchaseShopItem.RequestParam { productID = "fernwick.coins_1", transactionID = receipt });
                    // If the game restarts at this very moment, the shop delivers the pack later.
                    if (Record.purchasedShopItemDataList?.Exists(purchase => purchase.transactionID == receipt) is true) paid.Add(receipt);
                    else told.Add("    not now");
                    break;
                case 5: computer.Kill(number); break;
                case 6: computer.End(); break;
                case 7: computer.Network.Answer = computer.Network.Answer is null ? "" : null; break;
                case 8: game.Wait(30); break;
                case 9 or 10: VisitContest(game, random); break;
                default: game.LookAround(); break;
            }
        }

        void Open(Computer computer)
        {
            if (computer.Game is null)
            {
                computer.Game = Start(computer.Folder, computer.Network.Address);
                computer.Game.Enter();
            }
            computer.Game.World.Enter();
            computer.Game.World.Input.MovePointer(new(random.Next(1000), 1500));
            computer.Game.LookAround();
        }
    }

    /// <summary>Takes part in a contest if it is open and rivals can be reached. Takes prizes on the way.</summary>
    static void VisitContest(Visitor game, Random random)
    {
        AContestStep[] contests = [.. game.World.Root.FindAll<AContestStep>()];
        contests[random.Next(contests.Length)].OnBtn();
        game.Wait(2);
        game.Until(static () => !UIManager.IsDimmerEnabled());
        if (game.Find("join") is { } join) game.Tap(join);
        game.LookAround();
    }

    /// <summary>Returns true if the server and all computers have the same progress.</summary>
    bool HaveTheSame(Computer[] computers)
    {
        computers[0].Game!.World.Enter();
        var there = Stored;
        return computers.All(computer =>
        {
            computer.Game!.World.Enter();
            return Record is var here && here.Knows(there) && there.Knows(here) && !here.Lacks(there, []) && !there.Lacks(here, [])
                && !RecordKeeper.I.NotesOn(Global.Notes!.ID).isNew;
        });
    }

    /// <summary>Waits until the game has asked the server once more. A game in which nobody moves the pointer would restart only once.</summary>
    void Rest(Visitor game)
    {
        const float UntilNextLook = 12;
        game.World.Enter();
        game.LookAround();
        var later = game.World.Clock.RealNow + UntilNextLook;
        Wait(game, () =>
        {
            game.World.Input.MovePointer(new(500 + (float)(later - game.World.Clock.RealNow), 1500));
            return game.World.Clock.RealNow > later && Visitor.Page == PageID.NewLobby;
        });
    }
}

// Plays until it is killed, or only buys, cheats or lets the game play itself, if a third word says so.
// Each step is rehearsed in memory first, so that the test that kills the program knows what the step leads to.
var (folder, number) = (args[0], int.Parse(args[1]));
using var store = new KeyValueStore(folder);
if (args is [_, _, "buy"])
{
    using var player = new RulePlayer(store, number);
    Buyer.ComeIn(player);
    // End after some purchases, as nobody may be left to kill the program.
    for (var i = 0; i < 1000; i++) Buyer.Buy(player, static () => Console.WriteLine("paid"));
    return;
}
if (args is [_, _, "cheat"])
{
    using var player = new RulePlayer(store, number);
    Cheater.Ask(player);
    return;
}
if (args is [_, _, "unattended"])
{
    using var visit = new HeadlessVisit(store, TimeProvider.System,
        arguments: StartArguments.Parse("-autoplaymode", "true", "-playdatasheetid", "1", "-levelgroup", "1", "-level", "1"));
    visit.Until(static () => HeadlessVisit.Page != PageID.None);
    Console.WriteLine($"answer {HeadlessVisit.Page}");
    return;
}
using var rehearsal = new KeyValueStore();
foreach (var key in (ReadOnlySpan<string>)[LocalSaveManager.Key.PlatformData, LocalSaveManager.Key.UserIDListInfo,
    NotesKeeper.MakeNotesKey(RulePlayer.UserID),
    RecordKeeper.MakeKey(RulePlayer.UserID), NotesKeeper.MakeUsedBoosterInfoKey(RulePlayer.UserID)])
    if (store.Has(key)) rehearsal.Set(key, store.GetText(key));

var (first, second) = (new RulePlayer(rehearsal, number), new RulePlayer(store, number));
for (var isIn = false; ; isIn = true)
{
    Step(first, rehearsal, "next", isIn);
    Step(second, store, "done", isIn);
}

static void Step(RulePlayer player, KeyValueStore store, string word, bool isIn)
{
    player.World.Enter();
    if (isIn) player.Play();
    else player.ComeIn();
    if (!isIn && player.LastResponse is not { errorCode: ProtocolErrorCode.Success })
        throw new InvalidOperationException($"The player can't come in: {player.LastRequest}");
    Console.WriteLine($"{word} {RulePlayer.Digest(store)}");
}

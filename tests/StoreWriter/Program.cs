// Writes until it is killed, and prints after each write what is saved now.
using var store = new KeyValueStore(args[0]);
for (var i = store.GetInt("first") + 1; ; i++)
{
    var number = i;
    store.Together(() =>
    {
        store.Set("first", number);
        store.Set("text", new string((char)('a' + number % 26), 1000 + number % 50_000));
        store.Set("last", number);
    });
    Console.WriteLine(number);
}

// Test files of one tab share its storage: each begins with none.
localStorage.clear();
